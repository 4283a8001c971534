import { randomBytes } from 'node:crypto';

let lastTime = 0;
let count = 0;

/** 24 hexadecimal characters that sort by time of making: milliseconds, a counter, a random rest. */
export function newId(time = Date.now()): string {
  count = time === lastTime ? count + 1 : 0;
  lastTime = time;
  return hex(time, 12) + hex(count % 0x10000, 4) + randomBytes(4).toString('hex');
}

/** An id without any order, whose first characters already tell records apart. */
export function randomId(): string {
  return randomBytes(12).toString('hex');
}

function hex(value: number, length: number): string {
  return value.toString(16).padStart(length, '0');
}
