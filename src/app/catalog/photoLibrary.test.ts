/*
 * Exercises PhotoLibrary against an in-memory data folder and a made-up shop, without a network. A
 * Scene ties them together: the library's downloads end in the scene, which logs each URL in asked
 * and answers from its SKUs unless a test sets instead. Tests then check what the library returns,
 * which requests it made, and what a second library started on the same storage still knows. Time
 * is the shared variable now, which tests move by hand, while waits for a silent shop run on fake
 * timers.
 */
import { createHash } from "node:crypto";
import { afterEach, beforeEach, describe, expect, test, vi } from "vitest";
import { StorefrontPhotos } from "../../core/catalog/storefrontPhotos";
import { memoryFiles } from "../../testing/computer/memoryFiles";
import { clock } from "../http/runtime";
import { pause } from "../http/waits";
import { FileStorage } from "../storage/persistence";
import { type Downloaded, PHOTO_INDEX_FILE, PhotoLibrary } from "./photoLibrary";

const SHOP = "https://shop.example";
const JPEG = Uint8Array.of(255, 216, 255, 1);
const PHOTO = { url: "data:image/jpeg;base64,/9j/AQ==" };
const HOUR = 3_600_000;
const START = 1_000 * HOUR;

let now: number;
beforeEach(() => {
  now = START;
  vi.spyOn(clock, "now").mockImplementation(() => now);
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

const ok = (data: Uint8Array | string): Downloaded => ({ status: 200, data: Buffer.from(data) });
const numbered = (count: number) => Array.from({ length: count }, (_, place) => `B${place}`);

/** Photo library with an empty data folder and a web shop that has a product for each SKU. */
class Scene {
  readonly files = memoryFiles();
  readonly storage = new FileStorage("", this.files);
  readonly asked: string[] = [];
  /** Replaces the shop's response, unless the result is null. */
  instead: (url: string) => Downloaded | Promise<Downloaded | null> | null = () => null;
  pictureOf = (sku: string) => `${sku}.jpg`;
  /**
   * Comes after storage, because the library reads its saved index in the constructor. That sends
   * no request, so skus may still be unset here.
   */
  library = this.start();

  constructor(public skus: readonly string[]) {}

  get saved(): readonly string[] {
    return this.storage.list("Photos");
  }

  /**
   * A second call acts as a restart of the app: the new library shares the storage but none of the
   * first one's memory, so it knows only what was saved.
   */
  start(): PhotoLibrary {
    return new PhotoLibrary(this.storage, new StorefrontPhotos(SHOP), url => this.download(url), vi.fn());
  }

  /** Delays all responses until the returned function is called. */
  hold(): () => void {
    let release = () => {};
    const released = new Promise<null>(resolve => (release = () => resolve(null)));
    this.instead = () => released;
    return release;
  }

  private async download(url: string): Promise<Downloaded> {
    this.asked.push(url);
    // A photo URL has no page parameter, so this is 0 and the answer is the picture. For page 2,
    // the slice below takes the SKUs at places 100 to 199, and a page past the end has no
    // products.
    const page = Number(new URL(url).searchParams.get("page"));
    const products = this.skus
      .slice((page - 1) * 100, page * 100)
      .map(sku => ({ variants: [{ sku }], images: [{ src: `${SHOP}/${this.pictureOf(sku)}` }] }));
    return (await this.instead(url)) ?? ok(page ? JSON.stringify({ products }) : JPEG);
  }
}

/**
 * Clears asked after the first list, so that tests count only the requests they cause themselves.
 * The pictureOf function must be set before that, because the list carries the photo URLs.
 */
async function withList(skus: readonly string[] = ["B30"], pictureOf?: Scene["pictureOf"]): Promise<Scene> {
  const scene = new Scene(skus);
  if (pictureOf) scene.pictureOf = pictureOf;
  await scene.library.refresh();
  scene.asked.length = 0;
  return scene;
}

describe("the list", () => {
  // A page with fewer than 100 products ends the list. 99 products need one page, 200 need a
  // third, empty one to show the end, and of 25,001 the last is left out because reading stops
  // after 250 pages.
  test.each([
    { products: 99, pages: 1, count: 99 },
    { products: 200, pages: 3, count: 200 },
    { products: 25_001, pages: 250, count: 25_000 },
  ])("of $products products is read in $pages pages, and kept", async ({ products, pages, count }) => {
    const scene = new Scene(numbered(products));
    await scene.library.refresh();
    expect(scene.asked).toHaveLength(pages);
    expect(scene.start()).toMatchObject({ count, index: { fetchedAt: START }, needsRefresh: false });
  });

  test("is read once for all who ask meanwhile, and each waits for its end", async () => {
    const scene = new Scene(["B30"]);
    const release = scene.hold();
    void scene.library.refresh();
    const second = scene.library.refresh().then(() => [scene.library.count, scene.library.isRefreshing]);
    expect(scene.library.isRefreshing).toBe(true);
    expect(await scene.library.catalogPhoto("B30")).toEqual({ retry: true });
    release();
    expect(await second).toEqual([1, false]);
    expect(scene.asked).toHaveLength(1);
  });

  test.each([
    { answer: { ...ok(""), status: 503 }, why: "The storefront answered 503." },
    { answer: ok("<p>Opening soon"), why: "The storefront's product list could not be read." },
    { answer: ok('{"errors":"Not Found"}'), why: "The storefront's product list could not be read." },
  ])("stays whole when page 2 fails: $why", async ({ answer, why }) => {
    const scene = await withList(["W30"]);
    // Page 1 succeeds with 100 products before page 2 fails. Pages are gathered first and stored
    // together, so the old count of 1 stays both in memory and in the saved index.
    scene.skus = numbered(150);
    scene.instead = url => (url.endsWith("page=2") ? answer : null);
    await scene.library.refresh();
    expect(scene.library.notice).toBe(`Cabinet photos could not be updated. Saved photos stay available. ${why}`);
    expect([scene.library.count, scene.start().count]).toEqual([1, 1]);

    scene.instead = () => null;
    await scene.library.refresh();
    expect(scene.library).toMatchObject({ notice: null, count: 150 });
  });

  // The list stays fresh for more than six days and less than eight. A time in the future doesn't
  // count as fresh, and a saved index of the wrong shape is dropped on start, which makes a new
  // one due.
  test.each([
    { what: "six days old", saved: { fetchedAt: START - 6 * 24 * HOUR, photos: {} }, isDue: false },
    { what: "eight days old", saved: { fetchedAt: START - 8 * 24 * HOUR, photos: {} }, isDue: true },
    { what: "from tomorrow", saved: { fetchedAt: START + 24 * HOUR, photos: {} }, isDue: true },
    { what: "without a time", saved: { fetchedAt: String(START), photos: {} }, isDue: true },
    { what: "without photos", saved: { fetchedAt: START, photos: [] }, isDue: true },
  ])("$what is due: $isDue", ({ saved, isDue }) => {
    const scene = new Scene([]);
    scene.storage.write(PHOTO_INDEX_FILE, saved);
    expect(scene.start().needsRefresh).toBe(isDue);
  });

  test.each([
    { passed: HOUR - 1, isDue: false },
    { passed: HOUR, isDue: true },
    { passed: -1, isDue: true },
  ])("is due $passed ms after a failed read: $isDue", async ({ passed, isDue }) => {
    const scene = new Scene([]);
    scene.instead = () => Promise.reject(new Error("Offline."));
    await scene.library.refresh();
    // The rest after a failure ends at exactly one hour. A clock that went back by 1 ms ends it
    // too, or a large step back could block the list for long.
    now += passed;
    expect(scene.library.needsRefresh).toBe(isDue);
  });

  test("takes the names that every object has for SKUs like any other", async () => {
    const scene = await withList(["__proto__", "constructor"]);
    // Checks the index in memory and the one read back from the file, since either could mistake
    // an inherited property for a SKU. The list doesn't have toString, so that must give no photo.
    for (const library of [scene.library, scene.start()]) {
      const answers = ["__proto__", "constructor", "toString"].map(sku => library.catalogPhoto(sku));
      expect(await Promise.all(answers)).toEqual([PHOTO, PHOTO, { none: true }]);
      expect(library.count).toBe(2);
    }
  });
});

describe("a photo", () => {
  test("is downloaded once, for all SKUs that share it and for later starts", async () => {
    const scene = await withList(["B30", "B30x"], () => "shared.jpg");
    const both = [" B30 ", "B30x"].map(sku => scene.library.catalogPhoto(sku));
    expect(await Promise.all(both)).toEqual([PHOTO, PHOTO]);
    expect(await scene.start().catalogPhoto("B30")).toEqual(PHOTO);
    expect(scene.asked).toEqual([`${SHOP}/shared.jpg?width=400`]);
  });

  // The extension comes from the path alone: b.png after the question mark doesn't count, and
  // whatever isn't png or webp becomes jpg.
  test.each([
    ["a.PNG?v=2", "png"],
    ["a.webp", "webp"],
    ["a.JPEG", "jpg"],
    ["a.exe?name=b.png", "jpg"],
  ])("at %s is saved as %s, and downloaded again when that file is no picture", async (picture, extension) => {
    const scene = await withList(["B30"], () => picture);
    await scene.library.image("B30");
    // Only one URL was requested, so join returns just that. 32 hex digits are the 16 bytes of the
    // hash that photoFile uses.
    const digest = createHash("sha256").update(scene.asked.join()).digest("hex");
    const name = `${digest.slice(0, 32)}.${extension}`;
    expect(scene.saved).toContain(name);

    // Four zero bytes aren't recognized as a picture, so the library ignores the file and asks the
    // shop again.
    scene.storage.writeBytes(`Photos/${name}`, new Uint8Array(4));
    expect(await scene.library.catalogPhoto("B30")).toEqual(PHOTO);
  });

  // The refused answer holds a valid picture, so its status alone rejects it. Buffer.concat pads
  // the large one with zeros to one byte above the limit.
  test.each([
    { what: "is refused", answer: async () => ({ status: 404, data: JPEG }) },
    { what: "is no picture", answer: async () => ok("<p>Not here") },
    { what: "is too large", answer: async () => ok(Buffer.concat([JPEG], StorefrontPhotos.maxPhotoBytes + 1)) },
    { what: "doesn't arrive", answer: () => Promise.reject(new Error("Offline.")) },
  ])("that $what isn't saved, and rests for a minute", async ({ answer }) => {
    const scene = await withList();
    scene.instead = answer;
    expect(await scene.library.catalogPhoto("B30")).toEqual({ retry: true });
    expect(scene.saved).toHaveLength(1);
    scene.instead = () => null;
    // The shop works again by now, so the retry answer shows that the library didn't even ask. At
    // 60,000 ms it does.
    now += 59_999;
    expect(await scene.library.catalogPhoto("B30")).toEqual({ retry: true });
    now += 1;
    expect(await scene.library.catalogPhoto("B30")).toEqual(PHOTO);
  });

  // A failure time that lies in the future doesn't hold back a download, and a new list clears all
  // failures.
  test.each([
    { what: "the clock is set back", change: () => (now -= HOUR) },
    { what: "there is a new list", change: (library: PhotoLibrary) => library.refresh() },
  ])("that failed is tried again at once when $what", async ({ change }) => {
    const scene = await withList();
    scene.instead = () => ok("");
    await scene.library.image("B30");
    scene.instead = () => null;
    await change(scene.library);
    expect(await scene.library.catalogPhoto("B30")).toEqual(PHOTO);
  });
});

describe("a quote picture", () => {
  test("waits for the first list, also when a tile has asked for it already", async () => {
    const scene = new Scene(["A1", "B30"]);
    const release = scene.hold();
    void scene.library.refresh();
    const images = scene.library.images(["B30", "", "B30", "A1", "NO_PHOTO"]);
    release();
    expect([...(await images).keys()].sort()).toEqual(["A1", "B30"]);
    expect(scene.asked).toHaveLength(3);
  });

  test("doesn't wait for an old list to be read again", async () => {
    const scene = await withList();
    now += 8 * 24 * HOUR;
    scene.instead = url => (url.includes("page=") ? new Promise(() => {}) : null);
    expect([...(await scene.library.images(["B30"])).keys()]).toEqual(["B30"]);
    expect(scene.library.isRefreshing).toBe(true);
  });

  test("downloads four photos at a time", async () => {
    const scene = await withList(numbered(9));
    const release = scene.hold();
    const images = scene.library.images(numbered(9));
    await expect.poll(() => scene.asked.length).toBe(4);
    release();
    expect([...(await images).values()]).toEqual(Array(9).fill(Buffer.from(JPEG)));
  });

  test("waits for the list and each photo as long as they keep coming", async () => {
    const scene = new Scene(numbered(8));
    vi.useFakeTimers();
    scene.instead = async () => {
      await pause(4_000);
      return null;
    };
    const images = scene.library.images(scene.skus);
    // After the list come four photos at a time, which makes 1, 5 and 9 requests. The whole takes
    // 12 s, yet each response restarts the limit of 5 s. Polling comes first because hashing the
    // file name doesn't run on fake timers.
    for (const count of [1, 5, 9]) {
      await expect.poll(() => scene.asked.length).toBe(count);
      await vi.advanceTimersByTimeAsync(4_000);
    }
    expect([...(await images).values()]).toEqual(Array(8).fill(Buffer.from(JPEG)));
  });

  test("goes out after some seconds with the photos that are there", async () => {
    const scene = await withList(numbered(9));
    await scene.library.image("B8");
    scene.hold();
    vi.useFakeTimers();
    const images = scene.library.images(["B8", "NO_PHOTO", ...numbered(8)]);
    // One request is the earlier one for B8, and four now hang. B8 itself comes from its file this
    // time.
    await expect.poll(() => scene.asked.length).toBe(5);
    await vi.advanceTimersByTimeAsync(5_000);
    expect(Object.fromEntries(await images)).toEqual({
      ...Object.fromEntries(numbered(8).map(sku => [sku, null])),
      B8: Buffer.from(JPEG),
    });
  });
});

describe("a removal", () => {
  test("gives way to other work, and leaves nothing until the next picture", async () => {
    const { library, skus, storage } = await withList(numbered(40));
    await Promise.all(skus.map(sku => library.image(sku)));
    const removal = library.removeAll();
    // 40 photos and the index make 41 files. The first ten are deleted before the first pause, so
    // 31 are left here.
    expect(storage.list("Photos").length).toBeGreaterThan(20);
    await removal;
    expect(storage.list("Photos")).toEqual([]);
    expect(library).toMatchObject({ index: null, count: 0 });
    expect([...(await library.images(["B1"])).values()]).toEqual([Buffer.from(JPEG)]);
  });

  test.each([
    { what: "a list", begin: (library: PhotoLibrary) => library.refresh(), fails: false },
    { what: "a list that fails", begin: (library: PhotoLibrary) => library.refresh(), fails: true },
    { what: "a photo", begin: (library: PhotoLibrary) => library.image("B30"), fails: false },
  ])("isn't undone by $what on its way", async ({ begin, fails }) => {
    const scene = await withList();
    scene.instead = async () => {
      // Removes everything between request and response. The library's count of removals has then
      // changed, so neither list nor photo is written, and the late error leaves no notice.
      await scene.library.removeAll();
      if (fails) throw new Error("Offline.");
      return null;
    };
    await begin(scene.library);
    expect(scene.saved).toEqual([]);
    expect(scene.library).toMatchObject({ index: null, notice: null, isRefreshing: false });
  });

  test("that fails says so, and keeps the list", async () => {
    const scene = await withList();
    await scene.library.image("B30");
    scene.files.remove = () => {
      throw new Error("The file is in use.");
    };
    await scene.library.removeAll();
    expect(scene.library).toMatchObject({ count: 1, notice: "Saved photos could not be removed. The file is in use." });
  });
});
