import { DOCUMENT, inject, Service } from '@angular/core';

const FIELDS = 'input[type=number], input[inputmode=decimal]';
/** May also be a whole number of thousands, from someone who writes them with a comma. */
const THOUSANDS = /^(-?[1-9]\d*)\.(\d{3})$/;

/**
 * Keeps browsers from making another number of what was typed, or none: some drop what they can't read, so that "0,5"
 * becomes 5, others keep "10 000" in sight and report an empty field. So only the number itself goes in. Whoever writes
 * decimals with a comma gets a point in its place, and is told where a thousand may have been meant. And whoever scrolls
 * on with the mouse over the field would count it down.
 */
@Service()
export class NumberFields {
  private readonly document = inject(DOCUMENT);
  /** Whose point was typed as a comma. */
  private readonly replaced = new WeakSet<HTMLInputElement>();
  private isInserting = false;

  constructor() {
    const options = { capture: true };
    this.document.addEventListener('beforeinput', (event) => this.replace(event), options);
    this.document.addEventListener('wheel', ({ target }) => keepNumber(target as Element), {
      ...options,
      passive: true,
    });
    this.document.addEventListener('input', ({ target }) => this.explain(target as Element), options);
  }

  private replace(event: InputEvent): void {
    const field = event.target as HTMLInputElement;
    const { data, cancelable } = event; // not what some keyboards of phones compose
    if (!data || !cancelable || this.isInserting || !field.matches(FIELDS)) return;
    // Some fields also take a word, such as "unlimited".
    if (/^\d$/.test(data) || (field.type === 'text' && /^[a-z]+$/i.test(data))) return;
    event.preventDefault();
    const isSeparator = /^[.,]$/.test(data);
    const isGoingOn = field.value && !this.document.getSelection()?.toString();
    const thousands = isSeparator && isGoingOn && THOUSANDS.exec(field.value);
    if (thousands) {
      // A second separator shows that the first one stood between thousands, and the same one that it does so, too.
      const isSame = this.replaced.has(field) === (data === ',');
      field.select();
      this.insert(`${thousands[1]}${thousands[2]}${isSame ? '' : '.'}`);
      return;
    }
    if (data === ',') this.replaced.add(field);
    this.insert(isSeparator ? '.' : numberIn(data));
    if (isGoingOn && field.validity.badInput) this.document.execCommand('delete');
  }

  /** As if it was typed, so that it can be undone. Some browsers announce it, too. */
  private insert(text: string): void {
    this.isInserting = true;
    this.document.execCommand('insertText', false, text);
    this.isInserting = false;
  }

  private explain(target: Element): void {
    const field = target as HTMLInputElement;
    if (!this.replaced.has(field)) return;
    const thousands = THOUSANDS.exec(field.value);
    const whole = thousands && thousands[1] + thousands[2];
    field.setCustomValidity(
      whole ? `This is ${Number(field.value)}. For ${whole}, leave out the comma.` : '',
    );
    if (whole) field.reportValidity();
    if (!field.value) this.replaced.delete(field);
  }
}

/** Only a field that can be written in counts with the wheel. */
function keepNumber(target: Element): void {
  const field = target as HTMLInputElement;
  if (field.type !== 'number' || field.readOnly || !field.matches(':focus')) return;
  field.readOnly = true;
  setTimeout(() => (field.readOnly = false));
}

/** The first number of a text such as "10 000", "-$1,000.50" or "5 %", as browsers read it. */
function numberIn(text: string): string {
  const joined = text.replace(/[\s'’\p{Sc}]/gu, '').replace('−', '-');
  if (Number(joined)) return joined;
  const [number] = /-?\d[\d.,]*|^-$/.exec(joined) ?? [''];
  // "1,000" stands for a thousand wherever this application writes it, and so it does when it is pasted.
  if (/^-?[1-9]\d{0,2}((,\d{3})+|(\.\d{3}){2,})$/.test(number)) return number.replace(/[.,]/g, '');
  if (!/[.,]/.test(number)) return number;
  // Other parts than thousands make no number: "1.10.2026" is a day.
  const [, whole, decimals] = /^(-?(?:\d+|\d{1,3}(?:[.,]\d{3})+))[.,](\d*)$/.exec(number) ?? [];
  return whole ? `${whole.replace(/[.,]/g, '')}.${decimals}` : '';
}
