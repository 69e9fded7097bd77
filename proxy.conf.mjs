// One origin for app and back end. `npm start` tells where its sandbox listens.
const target = process.env.SANDBOX_URL ?? 'http://127.0.0.1:4300';

export default [
  {
    context: [
      '/api',
      '/r/',
      '/voran',
      '/sandbox',
      '/payment',
      '/static',
      '/maps',
      '/crash-reports',
      '/analytics/',
      '/live',
    ],
    target,
    ws: true,
  },
];
