/*
 * Checks the line that the decorator writes, and that `this`, argument and result pass through.
 */
import { LogCall } from './log-call';

class Screen {
  constructor(private readonly rate: number) {}

  @LogCall('OnInit')
  open(amount: number): number {
    return amount * this.rate;
  }
}

/**
 * Inherits open() undecorated anew, so the line still says Screen.
 */
class SpecialScreen extends Screen {}

it('names the class that has the method, and calls it as it was called', () => {
  const info = vi.spyOn(console, 'info').mockReturnValue();
  expect(new SpecialScreen(2).open(21)).toBe(42);
  expect(info.mock.calls).toEqual([['OnInit called for Screen']]);
});
