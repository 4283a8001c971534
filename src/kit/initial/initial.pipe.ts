import { Pipe, type PipeTransform } from '@angular/core';

/** The first character of a name, which may be an emoji: those are two characters to JavaScript. */
@Pipe({ name: 'initial' })
export class InitialPipe implements PipeTransform {
  transform(name = ''): string {
    return [...name][0] ?? '';
  }
}
