import {
  CategoryScale,
  Chart,
  LineController,
  LineElement,
  LinearScale,
  PointElement,
  TimeSeriesScale,
  Tooltip,
} from 'chart.js';
import annotations from 'chartjs-plugin-annotation';

import { registerDateAdapter } from '../../shared/charts/date-adapter';

// All at once: a plug-in that comes later breaks the charts that are there.
Chart.register(
  CategoryScale,
  LineController,
  LineElement,
  LinearScale,
  PointElement,
  TimeSeriesScale,
  Tooltip,
  annotations,
);
registerDateAdapter();

/** Fetched with the first chart. */
export { Chart };
