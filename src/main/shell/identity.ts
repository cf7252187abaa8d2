import { existsSync, readFileSync } from "node:fs";
import { dirname, join } from "node:path";
import { AppStorageIdentity } from "../../core/storage/appStorageIdentity";
import { type UpdateConfiguration, updateConfiguration } from "../../core/updates/updateConfiguration";

export interface AppIdentity {
  readonly bundleID: string;
  readonly version: string;
  /** Dotted digits such as "1674.1". Empty if the build has no number. */
  readonly build: string;
  readonly revision: string | null;
  /** Null if the build isn't a preview. */
  readonly preview: string | null;
  readonly productName: string;
  /** Null if the build never looks for updates. */
  readonly updates: UpdateConfiguration | null;
}

interface PackageDescription {
  readonly productName?: unknown;
  readonly version?: unknown;
  /** Data about the app that the build script completes. */
  readonly quorvel?: {
    readonly bundleID?: unknown;
    readonly version?: unknown;
    readonly build?: unknown;
    readonly revision?: unknown;
    readonly updateFeed?: unknown;
    readonly updateKey?: unknown;
  };
}

/** Throws if package.json can't be read, because the app then doesn't know where its data is. */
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

/** Version of an app that runs from its source. It is in "Config/Info.plist", beside the app's folder. */
export function infoPlistVersion(root: string): string | null {
  const file = join(dirname(root), "Config", "Info.plist");
  if (!existsSync(file)) return null;
  const version = /<key>CFBundleShortVersionString<\/key>\s*<string>([^<]*)<\/string>/.exec(readFileSync(file, "utf8"));
  return version?.[1]?.trim() ?? null;
}

function filled(value: unknown): string | null {
  return typeof value === "string" && value !== "" ? value : null;
}
