import { afterNextRender, Component, DestroyRef, effect, ElementRef, inject, input } from '@angular/core';
import type { ECharts } from 'echarts/core';
import { baseOptions, type Palette } from './chart-options';

/**
 * Every chart of the application. It follows theme and scheme, and the options may use the theme's colours
 * by name. What draws it is large, and loaded once the first chart has its place.
 */
@Component({
  selector: 'kit-chart',
  template: '',
  host: { class: 'block', role: 'img', '[attr.aria-label]': 'label()' },
})
export class ChartComponent {
  readonly options = input.required<(color: Palette) => object>();
  /** What the chart says, for those who can't see it. */
  readonly label = input.required<string>();

  constructor() {
    const host: HTMLElement = inject(ElementRef).nativeElement;
    let chart: ECharts | undefined;
    const draw = () => {
      const color = paletteOf(host);
      const options = { ...baseOptions(color), ...this.options()(color) };
      // The tooltip stays the same one, and so stays open while a chart grows.
      chart?.setOption(options, { replaceMerge: ['grid', 'xAxis', 'yAxis', 'series'] });
    };
    effect(() => {
      this.options();
      if (host.clientWidth) draw();
    });
    afterNextRender(() => {
      // Inside a closed tab the element exists, but outside the page: it has no size, and its colours read as empty.
      const resize = new ResizeObserver(async () => {
        if (!host.clientWidth) return;
        if (!chart) {
          const { init } = await import('./echarts');
          if (!host.clientWidth) return; // gone meanwhile
          chart ??= init(host);
        }
        chart.resize();
        draw();
      });
      const theme = new MutationObserver(() => host.clientWidth && draw());
      resize.observe(host);
      theme.observe(document.body, { attributeFilter: ['class'] });
      destroyed.onDestroy(() => {
        resize.disconnect();
        theme.disconnect();
      });
    });
    const destroyed = inject(DestroyRef);
    destroyed.onDestroy(() => chart?.dispose());
  }
}

/** Reads a colour through a real element: the variable itself holds `light-dark(…)` as text. */
function paletteOf(host: HTMLElement): Palette {
  return (token) => {
    host.style.color = `var(--${token})`;
    const value = getComputedStyle(host).color;
    host.style.color = '';
    return value;
  };
}
