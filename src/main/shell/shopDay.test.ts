import { expect, test } from "vitest";
import { ShopDay } from "../../testing/badDay/shopDay";

/** SHOP_DAYS=1-2000 runs these seeds instead of the default ones. */
const { SHOP_DAYS = "" } = process.env;
const [first = 0, last = first] = SHOP_DAYS.split("-").map(Number);
const MORE = Array.from({ length: first > 0 ? last - first + 1 : 0 }, (_, at) => first + at);

test.each(MORE.length > 0 ? MORE : [6, 19, 41, 111])(
  "what two people see and are told of the same records is so: %i",
  async seed => {
    const day = new ShopDay(seed);
    await day.begin();
    for (let step = 0; step < 20 && day.faults.length === 0; step += 1) await day.step();
    if (day.faults.length === 0) await day.end();
    expect(day.faults.slice(0, 8), day.diary.slice(-12).join("\n")).toEqual([]);
  },
);
