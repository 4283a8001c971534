import { DOCUMENT, inject, Service } from '@angular/core';

const FIELDS = 'input[type=number], input[inputmode=decimal]';
/** May also be a whole number of thousands, from someone who writes them with a comma. */
const THOUSANDS = /^(-?[1-9]\d*)\.(\d{3})$/;

/**
 * Keeps browsers from making another number of what was typed. They drop a comma, and keep the rest: "0,5" would become
 * 5. So whoever writes decimals with a comma gets a point in its place, and is told where a thousand may have been
 * meant. And whoever scrolls on with the mouse over the field would count it down.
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
    const { data } = event;
    if (!data || this.isInserting || !field.matches(FIELDS)) return;
    const isSeparator = /^[.,]$/.test(data);
    const thousands = isSeparator && THOUSANDS.exec(field.value);
    if (!thousands && !data.includes(',')) return;
    event.preventDefault();
    if (data === ',') this.replaced.add(field);
    const former = field.value;
    this.insert(isSeparator ? '.' : withPoint(data));
    // A second separator, which number fields drop, shows that the first one stood between thousands.
    if (!thousands || ![former, `${former}.`].includes(field.value)) return;
    field.select();
    this.insert(`${thousands[1]}${thousands[2]}.`);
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

/** "1,000" stands for a thousand wherever this application writes it, and so it does when it is pasted. */
function withPoint(text: string): string {
  if (/^\D*[1-9]\d{0,2}(,\d{3})+\D*$/.test(text)) return text.replaceAll(',', '');
  const last = Math.max(text.lastIndexOf(','), text.lastIndexOf('.'));
  return `${text.slice(0, last).replace(/[.,]/g, '')}.${text.slice(last + 1)}`;
}
