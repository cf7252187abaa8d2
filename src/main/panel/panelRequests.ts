/*
 * Builds the one table from which the page's requests are answered, by joining the tables of the
 * separate areas. Those that may need a file dialog get `overPanel`, which counts the dialog as
 * open and so keeps the panel from being hidden under it.
 */
import type { RequestTable } from "../../core/bridge/intents";
import type { PanelRequests } from "../../core/panel/panelView";
import { addressRequests } from "../addresses/addressRequests";
import { joined } from "../bridge/dispatch";
import { listRequests } from "../cabinetList/listRequests";
import { photoRequests } from "../catalog/photoRequests";
import { fromLastFolder } from "../desktop/lastFolder";
import { pdfRequests } from "../pdf/pdfRequests";
import { importRequests } from "../quote/importRequests";
import { packageRequests } from "../quotePackage/packageRequests";
import { pictureRequests } from "../quotePicture/pictureRequests";
import type { OverPanel, PanelSurroundings } from "./panelWindow";

/**
 * Functions that answer requests from the panel's web page. Messages that need no response are handled in
 * `panelIntents`.
 */
export function panelRequests(surroundings: PanelSurroundings, overPanel: OverPanel): RequestTable<PanelRequests> {
  const { app, desktop } = surroundings;
  // Created once per table and not per request, so all picture imports share this one function.
  // The import below passes it the panel's window, which becomes known only inside `overPanel`.
  const openPicture = fromLastFolder(desktop, desktop.folder("pictures"));
  return joined(
    photoRequests(app.pictures),
    addressRequests(app),
    listRequests(app),
    pictureRequests(surroundings, overPanel),
    pdfRequests(surroundings, overPanel),
    packageRequests(surroundings, overPanel),
    importRequests(app, file => overPanel(panel => openPicture(file, panel))),
  );
}
