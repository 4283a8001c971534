import { valueAxis } from './value-axis';

/** What stands beside an axis for these values, from the lowest mark on. */
function marksOf(values: number[], decimals: number): string[] {
  const { min, max, minInterval: gap, axisLabel } = valueAxis(() => '', values, { decimals });
  const [first, last] = [Math.ceil(min / gap - 1e-6), Math.floor(max / gap + 1e-6)];
  return Array.from({ length: last - first + 1 }, (_, place) => axisLabel.formatter((first + place) * gap));
}

it.each([
  { what: 'values far apart', values: [0, 23_400], marks: '0 5,000 10,000 15,000 20,000 25,000' },
  { what: 'counts', values: [0, 1, 2], marks: '0 1 2' },
  { what: 'values with room for two marks', values: [139.95, 141.1], marks: '140 141' },
  { what: 'values that hardly differ', values: [140.02, 140.31], marks: '140.0 140.1 140.2 140.3 140.4' },
  {
    what: 'tiny values',
    values: [-2e-6, 5e-6],
    decimals: 3,
    marks: '-0.000002 0.000000 0.000002 0.000004 0.000006',
  },
  { what: 'a single value', values: [1000], marks: '900 950 1,000 1,050 1,100' },
  { what: 'equal values but for binary dust', values: [0.3, 0.1 + 0.2], marks: '0.26 0.28 0.30 0.32 0.34' },
  { what: 'nothing but zeros', values: [0, 0], decimals: 1, marks: '0.0 0.1' },
  { what: 'no values', values: [], marks: '0 1' },
  { what: 'values of which one is missing', values: [0, NaN, 2], marks: '0 1 2' },
])('marks $what with $marks', ({ values, decimals = 0, marks }) => {
  expect(marksOf(values, decimals).join(' ')).toBe(marks);
});
