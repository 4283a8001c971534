interface Axis {
  type?: string;
  data?: string[];
  axisPointer?: { label?: { formatter?(point: { value: number }): string } };
}

type Value = number | [time: string | number, value: number];

interface Tooltip {
  valueFormatter?(value: number): string;
}

interface Series {
  type?: string;
  name?: string;
  data?: (Value | { value: Value })[];
  tooltip?: Tooltip;
}

interface Options {
  tooltip?: Tooltip;
  xAxis?: Axis | Axis[];
  yAxis?: Axis | Axis[];
  series?: Series | Series[];
}

/** Of so many points each one is told, of more only where they begin, end and turn. */
const FEW = 62;

/**
 * The figures that a chart of lines or bars draws, as a table: the names of its series, and below them a row for each
 * point. Nothing for other charts, which have their figures beside them.
 */
export function figuresOf(options: Options): { names: string[]; rows: string[][] } | undefined {
  const series = [options.series ?? []].flat();
  if (!series.some(({ data }) => data?.length) || series.some(({ type }) => !/^(line|bar)$/.test(type ?? '')))
    return undefined;
  const axes = [options.xAxis ?? [], options.yAxis ?? []].flat();
  const labels = axes.find(({ type }) => type === 'category')?.data;
  const writeTime = axes[0]?.axisPointer?.label?.formatter ?? (({ value }) => String(value));

  const points = series.map(({ data = [] }) => data.map((one) => (isValue(one) ? one : one.value)));
  const values = points.map((all) => all.map((one) => (Array.isArray(one) ? one[1] : one)));
  const label = (place: number) => {
    const point = points[0][place];
    return Array.isArray(point) ? writeTime({ value: placeOf(point[0]) }) : (labels?.[place] ?? '');
  };
  const row = (place: number, word = '') => [
    word + label(place),
    ...series.map(({ tooltip }, one) => {
      const write = tooltip?.valueFormatter ?? options.tooltip?.valueFormatter ?? String;
      return write(values[one][place]);
    }),
  ];

  const [first] = values;
  const rows =
    first.length <= FEW
      ? first.map((_, place) => row(place))
      : [
          row(0, 'First: '),
          row(first.indexOf(Math.min(...first)), 'Lowest: '),
          row(first.indexOf(Math.max(...first)), 'Highest: '),
          row(first.length - 1, 'Last: '),
        ];
  return { names: series.map(({ name = '' }) => name), rows };
}

/** Where charts place a time: days without one begin by the device's clock. */
const placeOf = (time: string | number) =>
  +new Date(typeof time === 'string' && time.length === 10 ? `${time}T00:00` : time);

const isValue = (one: Value | { value: Value }): one is Value =>
  typeof one === 'number' || Array.isArray(one);
