// Has a process live at another moment: `node --import tools/clock.mjs?3600000 …` is an hour ahead, as is whatever it
// starts. The tests run so, see tools/test.mjs.

/** From here on, dates are so many milliseconds ahead, and go on as usual. Pages of a browser can take it over, too. */
export function shiftClock(milliseconds) {
  const RealDate = Date;
  const realNow = Date.now;
  const now = () => realNow() + milliseconds;
  RealDate.now = now;
  globalThis.Date = new Proxy(RealDate, {
    construct: (target, values, made) => Reflect.construct(target, values.length ? values : [now()], made),
    apply: () => new Date().toString(),
  });
  RealDate.prototype.constructor = Date; // by which some packages recognise dates
}

const ahead = Number(import.meta.url.split('?')[1]);
if (ahead) shiftClock(ahead);
