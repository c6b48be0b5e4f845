// The type of @capacitor/cli, which needs Node 22 and is called through npx only.
export default {
  appId: 'com.kelvohr.app',
  appName: 'KelvoHR',
  webDir: 'dist',
  // The start picture's colour, until the app has drawn.
  backgroundColor: '#0d5c75',
  android: { minWebViewVersion: 111 },
  ios: { allowsLinkPreview: false },
  plugins: { LocalNotifications: { smallIcon: 'notification_icon', iconColor: '#0d5c75' } },
  server: { androidScheme: 'https', errorPath: 'outdated.html' },
}
