/*
 * Answers the page's requests about the quote picture. `acceptPages` puts the page URLs it
 * receives into `pictureFiles`, and copying, saving and dragging then read the picture from there,
 * so they have something to work on only after an acceptance. Both accepting and dragging first
 * ask the model whether the picture still matches the quote.
 */
import { readFile } from "node:fs/promises";
import { join } from "node:path";
import type { RequestTable } from "../../core/bridge/intents";
import { imageDataURL } from "../../core/catalog/photoBytes";
import { PICTURE_PAPERS } from "../../core/quotePicture/picture";
import { couldNotCreate, PICTURE_CHANGED, type PictureRequests } from "../../core/quotePicture/pictureView";
import { isOneOf } from "../../core/values/equal";
import { describe } from "../../core/values/errors";
import type { DesktopWindow } from "../desktop/desktop";
import type { OverPanel, PanelSurroundings } from "../panel/panelWindow";
import { PictureSaving } from "./pictureSaving";

const DRAGGED_WIDTH = 120;

type Surroundings = Pick<PanelSurroundings, "app" | "desktop" | "pictureFiles">;

export function pictureRequests(surroundings: Surroundings, overPanel: OverPanel): RequestTable<PictureRequests> {
  const { app, desktop, pictureFiles: files } = surroundings;
  const saving = new PictureSaving(app.quotePictures, files, desktop, overPanel);
  // Holds the promise rather than its result, so requests that overlap share one read of the file.
  // A failed read becomes null and is kept as well, so it isn't repeated.
  let logo: Promise<string | null> | null = null;
  return {
    quotePicture: async paper => {
      // An unknown paper leaves the preference alone, and the source is still returned.
      if (isOneOf(PICTURE_PAPERS, paper)) app.preferences.change({ quotePicturePaper: paper });
      logo ??= readFile(join(desktop.appFolder, "dist", "assets", "quote-logo.png")).then(imageDataURL, () => null);
      const source = await app.quotePictures.quotePictureSource();
      return "error" in source ? source : { ...source, logo: await logo };
    },
    quotePicturePages: urls => acceptPages(surroundings, urls).catch(error => couldNotCreate(describe(error))),
    copyPicture: index => {
      const page = files.page(index);
      const pages = files.current?.pages ?? [];
      // The position counts from 1: the second of three pages is passed as 2 and 3.
      return page && app.quotePictures.copyQuotePicture(page.data, pages.indexOf(page) + 1, pages.length);
    },
    savePicture: () => saving.savePicture(),
    savePicturePdf: () => saving.savePicturePdf(),
  };
}

export async function dragPage({ app, desktop, pictureFiles }: Surroundings, index: unknown, from: DesktopWindow) {
  const page = pictureFiles.page(index);
  if (!page || app.quotePictures.whyStale !== null) return;
  // Runs in the same turn as the checks above, before the wait for the scaled image, during which
  // the picture could change.
  pictureFiles.keepForDrag(page);
  from.dragFile(page.file, await desktop.pictures.scaled(page.data, DRAGGED_WIDTH));
}

async function acceptPages({ app: { quotePictures }, pictureFiles }: Surroundings, urls: unknown) {
  const { snapshot } = quotePictures;
  if (!snapshot || !quotePictures.isPictureCurrent(snapshot)) return PICTURE_CHANGED;
  // Accepting takes time, so the callback lets the check be repeated against the snapshot taken at
  // the start.
  const picture = await pictureFiles.accept(urls, snapshot, () => quotePictures.isPictureCurrent(snapshot));
  if (!picture) return PICTURE_CHANGED;
  quotePictures.pictureAccepted();
  return { names: picture.pages.map(({ name }) => name) };
}
