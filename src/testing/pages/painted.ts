import type { PageBridge } from "../../core/bridge/pageBridge";
import type { PictureSource } from "../../core/quotePicture/pictureSource";
import { paintPicture } from "../../renderer/quotePicture/paintPicture";

declare const tessan: PageBridge;

/** This page's state is a `PictureSource`. It shows the painted pages side by side. */
tessan.onState(async source => {
  const pages = (await paintPicture(source as PictureSource)).map(src => Object.assign(new Image(), { src }));
  await Promise.all(pages.map(page => new Promise(loaded => page.addEventListener("load", loaded))));
  document.getElementById("app")?.replaceChildren(...pages);
});
tessan.ready();
