import type { PageBridge } from "../../core/bridge/pageBridge";
import type { PictureSource } from "../../core/quotePicture/pictureSource";
import { paintPicture } from "../../renderer/quotePicture/paintPicture";

declare const tessan: PageBridge;

/** Shows the pages of a painted quote picture side by side. This page's state is a `PictureSource`. */
tessan.onState(async source => {
  const pages = (await paintPicture(source as PictureSource)).map(src => Object.assign(new Image(), { src }));
  await Promise.all(pages.map(page => new Promise(loaded => page.addEventListener("load", loaded))));
  document.getElementById("app")?.replaceChildren(...pages);
});
tessan.ready();
