/** The newest version of the app, and where to get the whole of it or its pages. */
export const release = {
  version: '6.001',
  androidUrl: '/office/platform/安装包',
  iosUrl: '/office/platform/安装包',
  resourceUrl: '/office/platform/更新包',
}

/** The same under the legacy server's names. */
export const legacyRelease: Record<string, string> = {
  CheckVersion: release.version,
  GetAndroidUrl: release.androidUrl,
  GetIOSUrl: release.iosUrl,
  GetResourceUrl: release.resourceUrl,
}
