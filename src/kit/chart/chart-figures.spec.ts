/*
 * Checks the table that tells in words what a chart draws: a row for each point while there are
 * few, four chosen rows when there are many, and no table for a ring or for empty data.
 */
import { timeAxis } from './chart-options';
import { figuresOf } from './chart-figures';

const share = { valueFormatter: (value: number) => `${value}%` };

it('tells each point of a few, with the words of the chart', () => {
  const series = [
    { type: 'line', name: 'Trades', data: [3, 0] },
    { type: 'bar', name: 'Profit', data: [{ value: 12 }, { value: -1 }], tooltip: share },
  ];
  const category = { type: 'category', data: ['Mon', 'Tue'] };
  const figures = {
    names: ['Trades', 'Profit'],
    rows: [
      ['Mon', '3', '12%'],
      ['Tue', '0', '-1%'],
    ],
  };
  expect(figuresOf({ xAxis: category, yAxis: [{}], series })).toEqual(figures);
  // With the axes swapped, the labels must still come from the one of type `category`, whichever
  // side it is on.
  expect(figuresOf({ xAxis: { type: 'value' }, yAxis: category, series })).toEqual(figures);
});

it('tells of many days where they begin, end and turn', () => {
  // Ninety points exceed the 62 that are told one by one. Place 0 is the first of January, so the
  // low at place 40 falls on 10 February and the high at place 50 on 20 February.
  const data = Array.from({ length: 90 }, (_, place): [string, number] => [
    new Date(Date.UTC(2026, 0, 1 + place)).toISOString().slice(0, 10),
    place === 40 ? -5 : place === 50 ? 9 : 1,
  ]);
  const xAxis = timeAxis(() => '', []);
  expect(figuresOf({ tooltip: share, xAxis, series: { type: 'line', data } })!.rows).toEqual([
    ['First: Jan 01, 2026', '1%'],
    ['Lowest: Feb 10, 2026', '-5%'],
    ['Highest: Feb 20, 2026', '9%'],
    ['Last: Mar 31, 2026', '1%'],
  ]);
});

it.each([
  { what: 'a ring, whose figures stand beside it', series: { type: 'pie', data: [{ value: 3 }] } },
  { what: 'nothing', series: { type: 'line', data: [] } },
])('has no table of $what', ({ series }) => {
  expect(figuresOf({ series })).toBeUndefined();
});
