export interface MainTab {
  readonly name: string;
  readonly route: string;
  readonly inActiveIcon: string;
  /** The filled form. */
  readonly activeIcon: string;
  readonly id: string;
  readonly enable: boolean;
  /** Makes the tab a step of the app tour. */
  readonly tourConfig?: {
    readonly name: string;
    readonly stepConfig: { readonly title: string; readonly content: string; readonly step: number };
  };
}
/** The tab bar shows the enabled ones in this order. */
export const MAIN_TABS: readonly MainTab[] = [
  {
    name: 'TABS#HOME',
    route: 'home',
    inActiveIcon: './assets/icon/hometabs/home_icon_silhouette_prim.svg',
    activeIcon: './assets/icon/hometabs/home_icon_silhouette_white.svg',
    id: 'MAIN_HOME',
    enable: true,
    tourConfig: {
      name: 'app_home',
      stepConfig: { title: 'TOUR#LABEL#TITLE#HOMETAB', content: 'TOUR#LABEL#CONTENT#HOMETAB', step: 1 },
    },
  },
  {
    name: 'TABS#HEALTH_RECORDS',
    route: 'healthrecords',
    inActiveIcon: './assets/icon/hometabs/health_record_prim.svg',
    activeIcon: './assets/icon/hometabs/health_record_white.svg',
    id: 'MAIN_HEALTH_RECORDS',
    enable: true,
    tourConfig: {
      name: 'app_hr',
      stepConfig: { title: 'TOUR#LABEL#TITLE#HRTAB', content: 'TOUR#LABEL#CONTENT#HRTAB', step: 1 },
    },
  },
  {
    name: 'TABS#MY_INSURANCE',
    route: 'my-insurance',
    inActiveIcon: './assets/icon/hometabs/my_insurance_prim.svg',
    activeIcon: './assets/icon/hometabs/my_insurance_white.svg',
    id: 'MAIN_MY_INSURANCE',
    enable: false,
  },
  {
    name: 'TABS#ACCOUNT',
    route: 'account',
    inActiveIcon: './assets/icon/hometabs/user_prim.svg',
    activeIcon: './assets/icon/hometabs/user_white.svg',
    id: 'MAIN_ACCOUNT',
    enable: true,
    tourConfig: {
      name: 'app_acc',
      stepConfig: { title: 'TOUR#LABEL#TITLE#ACCOUNT', content: 'TOUR#LABEL#CONTENT#ACCOUNT', step: 1 },
    },
  },
  {
    name: 'TABS#CONTACT',
    route: 'contact',
    inActiveIcon: './assets/icon/hometabs/locate_prim.svg',
    activeIcon: './assets/icon/hometabs/locate_white.svg',
    id: 'MAIN_CONTACT',
    enable: false,
  },
];
