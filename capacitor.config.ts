import type { CapacitorConfig } from '@capacitor/cli';

const config: CapacitorConfig = {
  appId: 'com.voran.patient',
  appName: 'Voran',
  webDir: 'dist/app/browser',
  plugins: {
    // The app hides the native splash itself, once its first page can be seen.
    SplashScreen: { launchAutoHide: false, backgroundColor: '#ffffff' },
  },
};

export default config;
