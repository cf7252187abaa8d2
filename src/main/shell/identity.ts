import { existsSync, readFileSync } from "node:fs";
import { dirname, join } from "node:path";
import { AppStorageIdentity } from "../../core/storage/appStorageIdentity";
import { type UpdateConfiguration, updateConfiguration } from "../../core/updates/updateConfiguration";

export interface AppIdentity {
  readonly bundleID: string;
  readonly version: string;
  /** Build number such as "1674.1". Empty if the build has none. */
  readonly build: string;
  readonly revision: string | null;
  /** Number of the preview build. Null for other builds. */
  readonly preview: string | null;
  readonly productName: string;
  /** Address and key for the app's updates. Null if the build never looks for updates. */
  readonly updates: UpdateConfiguration | null;
}

interface PackageDescription {
  readonly productName?: unknown;
  readonly version?: unknown;
  /** Data about the app, most of which the build script adds. */
  readonly quorvel?: {
    readonly bundleID?: unknown;
    readonly version?: unknown;
    readonly build?: unknown;
    readonly revision?: unknown;
    readonly updateFeed?: unknown;
    readonly updateKey?: unknown;
  };
}

/**
 * Reads the app's name, version and build from package.json. Throws if that fails, because the app's data folder
 * depends on them.
 */
export function readIdentity(appPath: string, packaged: boolean): AppIdentity {
  const description: PackageDescription = JSON.parse(readFileSync(join(appPath, "package.json"), "utf8"));
  const stamp = description.quorvel ?? {};
  const bundleID = filled(stamp.bundleID) ?? AppStorageIdentity.releasedBundleID;
  const version = packaged ? stamp.version : infoPlistVersion(appPath);
  return {
    bundleID,
    version: filled(version) ?? filled(description.version) ?? "",
    build: filled(stamp.build) ?? "",
    revision: filled(stamp.revision),
    preview: AppStorageIdentity.previewNumber(bundleID),
    productName: filled(description.productName) ?? "Quorvel Tessan",
    updates: updateConfiguration({ bundleID, isPackaged: packaged, feed: stamp.updateFeed, key: stamp.updateKey }),
  };
}

/** Reads the version of an app that runs from its source code. The file "Config/Info.plist" is beside the app's folder. */
export function infoPlistVersion(root: string): string | null {
  const file = join(dirname(root), "Config", "Info.plist");
  if (!existsSync(file)) return null;
  const version = /<key>CFBundleShortVersionString<\/key>\s*<string>([^<]*)<\/string>/.exec(readFileSync(file, "utf8"));
  return version?.[1]?.trim() ?? null;
}

function filled(value: unknown): string | null {
  return typeof value === "string" && value !== "" ? value : null;
}
