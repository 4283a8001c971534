import {
  afterNextRender,
  Component,
  computed,
  DestroyRef,
  effect,
  ElementRef,
  inject,
  input,
  signal,
  viewChild,
} from '@angular/core';
import type { ECharts } from 'echarts/core';
import { figuresOf } from './chart-figures';
import { baseOptions, type Palette } from './chart-options';

/** What there can be several of in a chart. */
const PARTS = ['grid', 'xAxis', 'yAxis', 'series'] as const;

type Options = Record<string, unknown>;

/**
 * Every chart of the application. It follows theme and scheme, and the options may use the theme's colours
 * by name. New options change the chart that is there: its tooltip and pointer stay while values arrive.
 * What draws it is large, and loaded once the first chart has its place.
 */
@Component({
  selector: 'kit-chart',
  template: `
    <div
      #picture
      class="absolute inset-0"
      role="img"
      [attr.aria-label]="label()"
      [attr.aria-hidden]="!!figures()"
    ></div>
    @if (figures(); as figures) {
      <div class="sr-only">
        <table [attr.aria-label]="label()">
          <tr>
            <td></td>
            @for (name of figures.names; track $index) {
              <th scope="col">{{ name }}</th>
            }
          </tr>
          @for (row of figures.rows; track $index) {
            <tr>
              @for (text of row; track $index) {
                @if ($first) {
                  <th scope="row">{{ text }}</th>
                } @else {
                  <td>{{ text }}</td>
                }
              }
            </tr>
          }
        </table>
      </div>
    }
  `,
  host: {
    // As wide as its place: what was drawn for a wider one must not hold that open.
    class: 'relative block contain-inline-size',
    '[class.skeleton]': '!isDrawn()',
  },
})
export class ChartComponent {
  readonly options = input.required<(color: Palette, width: number) => object>();
  /** What the chart says, for those who can't see it. They also get the figures of lines and bars. */
  readonly label = input.required<string>();

  private readonly picture = viewChild.required<ElementRef<HTMLElement>>('picture');
  protected readonly figures = computed(() => figuresOf(this.options()(() => '', 0)));

  protected readonly isDrawn = signal(false);

  constructor() {
    const host: HTMLElement = inject(ElementRef).nativeElement;
    let chart: ECharts | undefined;
    let color = paletteOf(host);
    const draw = () =>
      chart?.setOption(complete(this.options()(color, host.clientWidth) as Options, color), {
        replaceMerge: [...PARTS],
      });
    effect(() => {
      this.options();
      if (chart && host.clientWidth) draw();
    });
    afterNextRender(() => {
      // Inside a closed tab the element exists, but outside the page: it has no size, and its colours read as empty.
      const resize = new ResizeObserver(async () => {
        if (!host.clientWidth) return;
        if (!chart) {
          const { init } = await import('./echarts');
          if (!host.clientWidth) return; // gone meanwhile
          chart ??= init(this.picture().nativeElement);
          this.isDrawn.set(true);
        }
        chart.resize();
        draw();
      });
      const theme = new MutationObserver(() => {
        color = paletteOf(host);
        if (host.clientWidth) draw();
      });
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

/** A line of one value has no length: without this it would be nowhere. */
const SINGLE = { symbol: 'circle', symbolSize: 8, showSymbol: true };

/** Adds what all charts share, and names each part: a part that has the name of a present one changes it. */
function complete(options: Options, color: Palette): Options {
  const base: Options = baseOptions(color);
  const whole = { ...base, ...options };
  for (const key of ['grid', 'tooltip'])
    whole[key] = { ...(base[key] as object), ...(options[key] as object) };
  for (const key of PARTS) {
    const parts = [whole[key] ?? []].flat() as { type?: string; data?: unknown[] }[];
    whole[key] = parts.map((part, place) => ({
      id: `${part.type ?? key}-${place}`,
      ...part,
      ...(part.type === 'line' && part.data?.length === 1 && SINGLE),
    }));
  }
  return whole;
}

/** Reads a colour through a real element, once: the variable itself holds `light-dark(…)` as text. */
function paletteOf(host: HTMLElement): Palette {
  const known = new Map<string, string>();
  return (token) => {
    if (!known.has(token)) {
      host.style.color = `var(--${token})`;
      known.set(token, getComputedStyle(host).color);
      host.style.color = '';
    }
    return known.get(token)!;
  };
}
