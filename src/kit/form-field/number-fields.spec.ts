/*
 * Types and pastes texts into a simulated number field and compares what ends up in it. Each entry
 * goes out as a beforeinput event, which the service lets pass or cancels, to write its own text
 * with the simulated execCommand.
 */
import { TestBed } from '@angular/core/testing';
import { NumberFields } from './number-fields.service';

/** A field as Firefox and Safari have it: any character goes in, and what is no number counts as an empty field. */
function openField(type = 'number') {
  document.body.innerHTML = `<input type="${type}" inputmode="decimal">`;
  const field = document.querySelector('input')!;
  let text = '';
  let selected = '';
  const isNumber = () => /^-?(\d+\.?\d*|\.\d+)$/.test(text);
  // Unreadable text gives an empty value but stays in sight, so the tests compare text() and not
  // the value.
  Object.defineProperty(field, 'value', { get: () => (type === 'text' || isNumber() ? text : '') });
  Object.defineProperty(field, 'validity', { get: () => ({ badInput: !!text && !isNumber() }) });
  field.select = () => (selected = text);
  vi.spyOn(document, 'getSelection').mockImplementation(() => selected as never);
  const insert = (more: string) => {
    text = selected ? more : text + more;
    selected = '';
    field.dispatchEvent(new InputEvent('input', { bubbles: true }));
  };
  document.execCommand = (command, _ui, more = '') => {
    if (command === 'delete') text = text.slice(0, -1);
    else insert(more);
    return true;
  };
  const enter = (data: string, cancelable = true) => {
    const event = new InputEvent('beforeinput', { data, bubbles: true, cancelable });
    // False when the service has cancelled the event; its own insert has run by then.
    if (field.dispatchEvent(event)) insert(data);
  };
  return { enter, type: (keys: string) => [...keys].forEach((key) => enter(key)), text: () => text, field };
}

// The listeners are on the document, so one instance serves the fields that are made later.
beforeAll(() => void TestBed.inject(NumberFields));
afterEach(() => vi.restoreAllMocks());

// Typed, "1,000.5" first shows as 1.000; the point that follows differs from the comma, so this
// becomes "1000." and then 1000.5.
it.each([
  ['10 000', '10000'],
  ['1,000.5', '1000.5'],
  ['1.000,5', '1000.5'],
  ['1,000,000', '1000000'],
  ['1.000.000', '1000000'],
  ['5 %', '5'],
  ['$500', '500'],
  ['0,5', '0.5'],
  ['.5', '.5'],
  ['-0.1', '-0.1'],
  ['abc', ''],
])('takes only the number of "%s", typed or pasted', (text, number) => {
  const typed = openField();
  typed.type(text);
  expect(typed.text()).toBe(number);
  const pasted = openField();
  pasted.enter(text);
  expect(pasted.text()).toBe(number);
});

// Only pasted: key by key, "1,000" would stay 1.000, and "1e-7" would end as 17.
it.each([
  ['-$1,234.50', '-1234.50'],
  ['−5 %', '-5'],
  ['1,000', '1000'],
  ['1e-7', '1e-7'],
  ["10'000.00 CHF", '10000.00'],
  ['5 to 10', '5'],
  ['-0.2.5', ''],
])('reads the pasted text "%s" as people do', (text, number) => {
  const { enter, text: shown } = openField();
  enter(text);
  expect(shown()).toBe(number);
});

it('lets no slip of a finger make a number unreadable', () => {
  const { type, text, field } = openField();
  type('1..5-.2');
  expect(text()).toBe('1.52');
  // Makes 1.525, which could be thousands; as all of it is selected, the comma must replace it and
  // not make 1525 of it.
  type('5');
  field.select();
  type(',5');
  expect(text()).toBe('.5');
});

it('leaves words to the fields that take them', () => {
  const { type, text } = openField('text');
  type('unlimited');
  expect(text()).toBe('unlimited');
});

// An event that can't be cancelled puts its text in anyway; if the service wrote it too, the field
// would hold 1010.
it('writes nothing twice where a keyboard composes the text itself', () => {
  const { enter, text } = openField();
  enter('10', false);
  expect(text()).toBe('10');
});
