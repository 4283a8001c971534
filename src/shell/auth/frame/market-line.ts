/** The quiet price line behind the sign-in pages: a fixed walk, so that server and browser draw the same. */
export const MARKET_LINE = drawWalk();

function drawWalk(): string {
  const points: string[] = [];
  let seed = 4711;
  let height = 640;
  for (let x = 0; x <= 1440; x += 12) {
    points.push(`${x} ${height.toFixed(0)}`);
    seed = (seed * 16807) % 2147483647;
    height = Math.min(760, Math.max(80, height + (seed / 2147483647 - 0.56) * 52));
  }
  return `M${points.join('L')}`;
}
