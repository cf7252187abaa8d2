import { expect, test } from "vitest";
import { cabinet, cabinets } from "../../../testing/records/cabinets";
import { atOnce } from "../../http/steps";
import { listPictureCatalog } from "./pictureCatalog";

test("the AI is told each SKU once, without product lines and assembled twins", () => {
  const items = [
    ...cabinets("W3036x", "B9_WS", "W3036", "B30_WS", "B30_WSx", "B30_AB", "SB36", "WF3  30_WS", " "),
    cabinet("B12_WS", { status: "inactive" }),
  ];
  expect(atOnce(listPictureCatalog(items)).split("\n").at(-1)).toBe("B30, B9, SB36, W3036, WF3 30");
});
