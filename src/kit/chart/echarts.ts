import { BarChart, CandlestickChart, CustomChart, LineChart, PieChart, RadarChart } from 'echarts/charts';
import {
  AriaComponent,
  GridComponent,
  MarkLineComponent,
  MarkPointComponent,
  RadarComponent,
  TooltipComponent,
} from 'echarts/components';
import { use } from 'echarts/core';
import { LabelLayout } from 'echarts/features';
import { CanvasRenderer } from 'echarts/renderers';

// All that the application's charts consist of. Nobody but the chart component loads this, and late.
use([BarChart, CandlestickChart, CustomChart, LineChart, PieChart, RadarChart]);
use([AriaComponent, GridComponent, MarkLineComponent, MarkPointComponent, RadarComponent, TooltipComponent]);
use([CanvasRenderer, LabelLayout]);

export { init } from 'echarts/core';
