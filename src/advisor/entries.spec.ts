/*
 * Pins down how messages are prepared for display: which pictures count, how reports are joined,
 * how times are read and how a log is cut up.
 */
import type { AdvisorMessage } from '../records/advisor';
import { consolidateResearchReports, formatResearchLog, getImageUrls, isoTime } from './entries';

// Each row has a name, the data and the number of pictures. "b.PNG?x=1" counts because case is
// ignored and only the path is tested. An empty metadata list still wins over the output.
it.each([
  ['a list beside the text', { metadata: ['https://a.test/b.PNG?x=1', 'https://a.test/b.pdf'] }, 1],
  ['a list of none', { metadata: [], output: 'https://a.test/b.png' }, 0],
  ['a list as JSON', { output: '["https://a.test/b.png", "/c.png", 5]' }, 1],
  ['another thing as JSON', { output: '{"a": "https://a.test/b.png"}' }, 0],
  ['a text', { output: 'See https://a.test/b.png, and https://a.test/c.webp.' }, 2],
  ['an address that runs a script', { metadata: ['javascript:alert(1)//x.png'] }, 0],
  ['nothing', undefined, 0],
])('finds pictures in %s', (_, data, count) => {
  expect(getImageUrls(data)).toHaveLength(count);
});

it('joins the reports of each job at the time of the newest, whatever times look like', () => {
  // An output makes the message a report; without one it has no type and is passed on unjoined.
  const message = (_id: string, advisorId: string, createdAt: number, output?: string) =>
    ({
      _id,
      advisorId,
      createdAt,
      message: '',
      ...(output && { type: 'research_report', data: { output } }),
    }) as AdvisorMessage;
  const messages = [
    message('late', 'a', 3, 'two'),
    message('other', 'b', 2, 'alone'),
    message('early', 'a', 1, 'one'),
    message('log', 'a', 2),
  ];
  const merged = consolidateResearchReports(messages, '\n\n');
  // The joined report takes the newest time, 3, and comes last. 'log' and 'other' share time 2;
  // the sort is stable and reports are appended after other messages, so 'log' stays ahead.
  expect(merged.map(({ _id }) => _id)).toEqual(['log', 'other', 'consolidated_research_a']);
  expect(merged[2]).toMatchObject({ createdAt: 3, data: { output: 'one\n\ntwo' } });

  expect(isoTime(1)).toBe('1970-01-01T00:00:01.000Z');
  expect(Date.parse(isoTime('no time'))).toBeGreaterThan(Date.now() - 60_000);
});

it('takes only the marks out of a log, whatever else it says', () => {
  // The bare ⚠ lacks the variation selector of the mark and stays text. The empty text between two
  // neighbouring marks is dropped.
  const pieces = formatResearchLog('✅ done\n⚠️ constructor ⚠ 🔍🔍 <b>x</b>');
  expect(pieces.map(({ text, mark }) => mark?.icon ?? text)).toEqual([
    'check-circle',
    ' done\n',
    'exclamation-triangle',
    ' constructor ⚠ ',
    'magnifying-glass',
    'magnifying-glass',
    ' <b>x</b>',
  ]);
});
