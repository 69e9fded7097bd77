import type { TimeUnit } from '../constants/codes';
import type { SliderOptions } from '../constants/slides';

/** The layout of the home page, as the server defines it. Fields are spelt as it spells them. */
export interface DashboardConfig {
  /** `getAlerts`: the bell may show. */
  header?: DashboardElement & { enable?: Flag; getAlerts?: Flag };
  content?: { gradient?: Flag; options?: DashboardElement[] };
  settings?: { appTour?: Flag; appVersion?: number | string; tourSteps?: string[] };
}

/** Absent, false, 0, an empty text and null count as off. */
type Flag = boolean | number | string | null;
type Style = Record<string, string>;

/** One thing on the home page. Each type reads its own fields; an unknown type draws nothing. */
export interface DashboardElement {
  type?: string;
  hide?: Flag;
  showIfSignedIn?: Flag;
  /** At the top level only: the element stays if the code in `checkPermission` is on. */
  permission?: Flag;
  checkPermission?: string;
  disabled?: Flag;
  /** Action code of a tap. */
  click?: string;
  /** Goes with the action code; of an "item" also its children. */
  options?: unknown;
  signinIfUnsigned?: Flag;
  style?: Style;
  class?: string;
  /** "start" or "end" inside an "item". */
  slot?: string;
  subitems?: DashboardElement[];
  /** A label key on "card" and "list-item", plain text on "row" and "col". */
  title?: string;
  ribbon?: DashboardElement & { enable?: Flag };

  // "card"
  cardBg?: string;
  tourStep?: string;
  stepConfig?: { title?: string; content?: string };
  // "list-item", "item"
  lines?: string;
  image?: { start?: ListPicture; end?: ListPicture };
  accordian?: Flag;
  id?: number | string;
  // "row", "col", "button"
  nowrap?: Flag;
  size?: number | string;
  // "image", "text", "ribbon", "loggedInName", "slides", "label"
  src?: string;
  flippable?: Flag;
  text?: string;
  position?: string;
  default?: string;
  bannerCardStyle?: Style;
  values?: DashboardElement[];
  // "button", "tag", "notifications"
  value?: string;
  color?: string;
  textColor?: string;
  iconColor?: string;
  startIcon?: string;
  endIcon?: string;
  expand?: 'block' | 'full';
  fill?: 'clear' | 'default' | 'outline' | 'solid';
  shape?: 'round';
  tag?: string;
  translate?: string;
  checkVisibility?: Flag;
  visiblity?: string;
  // "predefinedTemplate"
  header?: DashboardElement;
  config?: DashboardCardSettings;
  // "onDemandTemplate"
  content?: OnDemandCardContent;
}

/** The type "icon" is drawn in the colour of the text, any other as a thumbnail. */
export interface ListPicture {
  type?: string;
  url?: string;
}

/** Of a card that shows the app's own data. */
export interface DashboardCardSettings {
  type?: string;
  filters?: DashboardListFilter[];
  /** The card stays, with a text, when its list is empty. */
  showNoData?: Flag;
  /** Label key of the title, where the element has no header. */
  label?: string;
  isSlider?: Flag;
  sliderOptions?: { options?: SliderOptions; cardsPerSlide?: number; disableSlideIfCount1?: Flag };
  viewType?: string;
  cardsClass?: string;
  /** Of the row of tiles. */
  style?: Style;
  /** Tiles without a price. */
  hideCurrency?: Flag;
  /** A last tile leads to all. */
  viewShowAll?: Flag;
  /** How many videos the card plays. */
  listCount?: number;
}

/** Of a row of tiles that the app makes from its own data. */
export interface OnDemandCardContent {
  /** Which list; the home page names it. */
  attribute?: string;
  filters?: DashboardListFilter[];
  style?: Style;
  /** "PACKAGEVIEWTYPE1" or "PACKAGEVIEWTYPE2" */
  template?: string;
  templateAction?: { click?: string; options?: object | null };
}

/** One condition of an "ATTR" filter; its key stands for its truth in the filter's expression. */
export interface DashboardFilterCondition {
  key: string;
  /** Field names, from the item to the value tested. */
  attribute: string[];
  condition: 'EQ' | 'NEQ' | 'GT' | 'LT' | 'GTE' | 'LTE' | 'IN' | 'NIN';
  value?: unknown;
  canBeNull?: boolean;
}

/** A filter that the server attaches to a list of the home dashboard. */
export interface DashboardListFilter {
  category: 'COUNT' | 'TIME' | 'ATTR';
  count?: number;
  type?: 'NEXT' | 'PREVIOUS' | 'THIS' | 'FROM';
  value?: TimeUnit;
  attribute?: string;
  time?: 'PRESENT' | 'FUTURE' | 'PAST';
  conditions?: DashboardFilterCondition[];
  evaluate?: string;
}
