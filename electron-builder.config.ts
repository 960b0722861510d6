/*
 * Tells electron-builder how to package the desktop program for Linux, macOS and Windows, with the
 * channel, the source SHA and the update feed taken from the environment of the build.
 */
import type { Configuration } from 'electron-builder'

const { QUILLON_BUILD_CHANNEL, QUILLON_SOURCE_SHA, QUILLON_UPDATE_FEED } = process.env
/**
 * Anything but exactly 'local', a missing or misspelt value included, builds for production.
 */
const channel = QUILLON_BUILD_CHANNEL === 'local' ? 'local' : 'production'

/**
 * The channel also chooses the `appId`, which lets the system tell a local build from a production
 * one. `satisfies` has the compiler check the names and values of the options.
 */
export default {
  appId: channel === 'local' ? 'com.quillon.desktop.local' : 'com.quillon.desktop',
  productName: 'Quillon',
  icon: 'assets/icon.png',
  electronVersion: '45.8.2',
  asar: true,
  npmRebuild: false,
  electronUpdaterCompatibility: '>=2.16',
  directories: { output: 'release' },
  files: ['dist/**', 'assets/icon.*'],
  // The program reads these from its package manifest.
  extraMetadata: { buildChannel: channel, buildSourceSha: QUILLON_SOURCE_SHA ?? '' },
  publish: { provider: 'generic', url: QUILLON_UPDATE_FEED ?? 'https://app.quillon.example/downloads/desktop' },
  linux: { target: ['AppImage', 'deb'], category: 'Office', syncDesktopName: true },
  mac: {
    target: ['dmg', 'zip'],
    hardenedRuntime: true,
    notarize: false,
    entitlements: 'assets/entitlements.mac.plist',
    entitlementsInherit: 'assets/entitlements.mac.plist',
  },
  win: { target: ['nsis'] },
  electronFuses: {
    runAsNode: false,
    enableCookieEncryption: true,
    enableNodeOptionsEnvironmentVariable: false,
    enableNodeCliInspectArguments: false,
    enableEmbeddedAsarIntegrityValidation: true,
    onlyLoadAppFromAsar: true,
    // The packaged page is module scripts in files.
    grantFileProtocolExtraPrivileges: true,
  },
} satisfies Configuration
