/** Gives the present value of a colour of the theme, by the name of its variable: `chart-1`, `mat-sys-outline`. */
export type Palette = (token: string) => string;

/** What all charts share. */
export function baseOptions(color: Palette) {
  return {
    animation: false,
    textStyle: { fontFamily: getComputedStyle(document.body).fontFamily, fontSize: 12 },
    color: [1, 2, 3, 4, 5, 6].map((place) => color(`chart-${place}`)),
    grid: { left: 0, right: 0, top: 8, bottom: 0, outerBoundsMode: 'same' },
    tooltip: {
      trigger: 'axis',
      confine: true,
      backgroundColor: color('mat-sys-surface-container'),
      borderColor: color('mat-sys-outline-variant'),
      borderWidth: 1,
      padding: [8, 12],
      textStyle: { color: color('mat-sys-on-surface'), fontSize: 12 },
      extraCssText:
        'border-radius: 8px; box-shadow: var(--mat-sys-level2); font-variant-numeric: tabular-nums',
      axisPointer: { lineStyle: { color: color('mat-sys-outline'), type: 'solid' } },
    },
  };
}

/** An axis without frame and ticks, with hairlines across. */
export function axis(color: Palette) {
  return {
    axisLine: { show: false },
    axisTick: { show: false },
    axisLabel: { color: color('mat-sys-on-surface-variant'), fontSize: 12, hideOverlap: true },
    splitLine: { lineStyle: { color: color('mat-sys-outline-variant') } },
  };
}

/** Days as "22 Nov", and no lines across. */
export function timeAxis(color: Palette, splitNumber = 4) {
  const base = axis(color);
  return {
    type: 'time',
    ...base,
    splitLine: { show: false },
    splitNumber,
    axisLabel: { ...base.axisLabel, formatter: '{d} {MMM}' },
  };
}
