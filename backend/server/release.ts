/** The newest version of the app, and where to get the whole of it or its pages. */
export const release = {
  version: '6.001',
  androidUrl: '/office/platform/安装包',
  iosUrl: '/office/platform/安装包',
  resourceUrl: '/office/platform/更新包',
}

/** The same in the words of the first generation's server. */
export const legacyRelease: Record<string, string> = {
  CheckVersion: release.version,
  GetAndroidUrl: release.androidUrl,
  GetIOSUrl: release.iosUrl,
  GetResourceUrl: release.resourceUrl,
}
