import { expect, test } from "vitest";
import { asMeant } from "./meant";

/** Text without the parts that the user didn't mean, and without their punctuation. */
function meant(reading: string): string {
  return asMeant(reading)
    .replace(/[\s,;]+/g, " ")
    .trim();
}

test.each([
  // Requests that were refused.
  ["he asked for 10% off, I told him no. Two more b24", "Two more b24"],
  ["She wanted free delivery. We are not able to offer this.", ""],
  ["everybody wants fifteen percent, but I can do five", "I can do five"],
  ["Create it in Zoho, hmm, no, not yet", ""],
  ["they talked about a third b24 but decided not to", ""],
  ["the manager suggested removing the discount. I'm keeping it", ""],
  ["no discount yet, he asked for 10%", "no discount yet"],
  ["they asked for a thousand off and we had a good laugh about that", ""],
  ["her contractor said to take out the b30s. She told me not to listen to him", ""],
  // Words that were corrected at once.
  ["delivery 150, no wait, 200", "delivery 200"],
  ["take twelve percent off no sorry ten percent off", "take ten percent off"],
  ["two b30, hold on, she's counting, three", "three b30"],
  ["three b24 for the wall, sorry, b27", "three b27 for the wall"],
  ["one b18 wait make that b21", "one b21"],
  ["it's for Pat Lee, no, Pat Leigh", "it's for Pat Leigh"],
  ["phone 555-0134, hold on, wrong one, it's 555-0177", "phone 555-0177"],
  ["assembled, no wait, flat pack", "flat pack"],
  ["drop the delivery, no, delivery stays", "delivery stays"],
  ["two more b24. Hm, no, leave it", ""],
  ["drop the delivery. Wait, no, leave it. One b30", "One b30"],
  ["add two b18 no actually forget the b18s", "forget the b18s"],
  ["another b18. Nope, two's plenty", ""],
  ["two more b33, I was going to say, but no, three's enough", ""],
  ["four b12, wait, not four, they have one, two b12", "two b12"],
  ["three more b30s? Oh, just two", "two more b30s"],
  ["two b30. Three, sorry.", "Three b30 sorry."],
  // Corrections that were dictated without a pause.
  ["they are two ten no two twenty each", "they are two twenty each"],
  ["assembly fee two hundred no a hundred and ninety", "assembly fee hundred ninety"],
  ["add a b18 no a b21 and a b30", "add a b21 and a b30"],
  ["add 1 b18.. wait no 2. One b30", "add 2 b18.. One b30"],
  ["add two b30 share a picture no just save a copy", "add two b30 save a copy"],
  ["create it in zoho uh not yet hold off on that just save a copy", "just save a copy"],
  ["take the delivery off no don't leave it on", "leave it on"],
  ["clear the phone no not the phone clear the project", "clear the project"],
  ["take off the b18s no not the b18s the b24s", "take off the b24s"],
  ["the project is oak hill sorry maple hill", "the project is maple hill"],
  ["quote for ann lee no ann leigh", "quote for ann leigh"],
  ["no tax on this no that’s the other guy", "that’s the other guy"],
  ["add two b30 take off the b12s oh no she wants them", "add two b30 she wants them"],
  ["add two b30 take the b18s out no take the b24s out", "add two b30 take the b24s out"],
  // Questions and thoughts.
  ["what would 10 percent be? Add a b30", "Add a b30"],
  ["how many b eighteens do we have", ""],
  ["if he takes ten we could do five off", ""],
  ["I might throw in a filler, two b30", "two b30"],
  ["if they took six b36, would that fit on one truck?", ""],
  ["we thought about waiving the delivery. Two b30", "Two b30"],
  ["I'll go grab the sample door", ""],
  ["once he orders twenty he gets eight percent", ""],
  ["the other store sells it for 190. Two b30", "Two b30"],
  ["he thinks he's getting ten off. He isn't", ""],
  // Stories about the past.
  ["I was telling them how we did one, all assembled. Two b30", "Two b30"],
  ["last time he got free delivery, charge 90", "charge 90"],
  ["his neighbor paid 100 for delivery", ""],
  ["his brother in law had his kitchen assembled anyway add two b30", "anyway add two b30"],
  ["he asked what assembled means", ""],
  ["rmv the b30, he's exmpt", "remove the b30 he's exempt"],
  ["don't forget the tax", "add the tax"],
  ["remvoe the b30", "remove the b30"],
])("'%s' means '%s'", (reading, wanted) => expect(meant(reading)).toBe(wanted));

test.each([
  "can you add two b30 and take 10% off?",
  "Is it assembled? Yes, all of it.",
  "he wants 10 percent off and free delivery.",
  "give her the 10 percent that she got last time",
  "he can't do it himself, so make it assembled",
  "he asked if he could have b21s, and I said sure",
  "it's eighty for delivery",
  "Pine Cottage, make that the project",
  "no, put it back",
  "scratch that",
  "add two b30 no tax and no charge for delivery",
  "take ten percent off no delivery he picks it up",
  "two b30 no one else called",
  "he said no just add one b30",
  "delivery one fifty no discount",
  "add two b30 he has no room for three",
  "Add a b30, please. No, that's all.",
  "the old one was a b30, make it a b33",
  "No discount, no delivery, 6.25% tax, 1,250 for Mr. Lee",
])("all of '%s' counts", reading => expect(asMeant(reading)).toBe(reading));
