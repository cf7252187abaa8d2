/**
 * Lists in which a text beside the items changes their counts, their colors, or what is wanted at all. The format is that
 * of `COLOURED_LISTS`, with the counts of the items on the quote. "!" stands behind a text that the salesperson must see.
 */
export const BESIDE_LISTS = `
# property manager, e-mail, one list for three identical apartments
# quote: none
Linden Court turnover: 2A, 2B and 2C are identical. List below is for ONE apartment, white. → !
B30 x 2 → 6 B30_WS
SB36 x 1 → 3 SB36_WS
DB18 x 1 → 3 DB18_WS
W3036 x 2 → 6 W3036_WS
W1536 x 2 → 6 W1536_WS
W3618 x 1 → 3 W3618_WS
BF3 x 1 → 3 BF3_WS
TK8 x 2 → 6 TK8_WS

# contractor, text message, says at the end that it is needed twice
# quote: none
hey its Rick → -
gray for the duplex on 9th → !
1 sb33 → 2 SB33_GS
2 b18 → 4 B18_GS
1 db24 → 2 DB24_GS
1 ls36 → 2 LS36_GS
3 w3030 → 6 W3030_GS
1 w1830 → 2 W1830_GS
1 bep → 2 BEP_GS
thats the left side, right side is a mirror image so I need all this twice → !

# builder, wants the quoted kitchen once more for the next house
# quote: 4 B24_WS, 1 SB33_WS, 2 W2430_WS, 1 LS33_WS, 2 W3030_WS
We closed on the neighboring lot. Add a second kitchen identical to the one you priced. → !
Frank Delgado, Delgado Homes → -
From: Showroom Sales → -
Sent: Wednesday, April 9, 2025 3:40 PM → -
Quote for Frank Delgado → -
Items: → -
4 x B24_WS 24 Base Cabinet @ $188.00 = $752.00 → 4 B24_WS
1 x SB33_WS 33 Sink Base Cabinet @ $231.00 = $231.00 → 1 SB33_WS
2 x W2430_WS 24x30 Wall Cabinet @ $141.00 = $282.00 → 2 W2430_WS
1 x LS33_WS 33 Lazy Susan @ $329.00 = $329.00 → 1 LS33_WS
2 x W3030_WS 30x30 Wall Cabinet @ $163.00 = $326.00 → 2 W3030_WS
Subtotal: $1920.00 → -
Total: $2040.00 → -

# builder, change order with plus and minus
# quote: 2 B30_WS, 1 DB18_WS, 1 SB36_WS
C.O. #3 Hartwell residence → -
+ 2 DB24 → 2 DB24_WS
+ 1 B12 → 1 B12_WS
+ 2 W1236 → 2 W1236_WS
+ 1 W3621 → 1 W3621_WS
- DB18 → !
- 1 B30 → !
+ 3 TK8 → 3 TK8_WS

# homeowner, text message, the color changes at the end
# quote: none
B30 white x2 → 2 B30_GS
SB30 white → 1 SB30_GS
DB12 white x2 → 2 DB12_GS
BBC42-18 white → 1 BBC42-18_GS
W3030 white x3 → 3 W3030_GS
W0930 white → 1 W0930_GS
W3015 white over the stove → 1 W3015_GS
ugh sorry, husband just vetoed that color. actually make it all gray → !

# contractor, marks what he has with a star
# quote: none
all gray. star means its sitting in my garage from another job, dont need it → !
B24 * → -
B30 → 1 B30_GS
DB21 x2 → 2 DB21_GS
SB36 * → -
BBC36-12 → 1 BBC36-12_GS
W3036 x2 → 2 W3036_GS
W2436 x2 * → -
W1236 → 1 W1236_GS
W3612 → 1 W3612_GS

# builder, spare pieces of the bases only
# quote: none
Ridgeview clubhouse / color: white → !
4 B24 → 5 B24_WS
2 B36 → 3 B36_WS
2 SB36 → 3 SB36_WS
6 W2436 → 6 W2436_WS
2 W3636 → 2 W3636_WS
2 W3615 → 2 W3615_WS
Freight banged up our floor cabinets last time. Put one spare of every base and sink base on top of those counts → !

# contractor, answers above the pasted quote, nothing marks where it begins
# quote: 2 B36_NS, 1 SB36_NS, 1 DB24_NS
ok by me. customer also wants → -
2 W3636 → 2 W3636_NS
1 W3618 → 1 W3618_NS
1 B09 → 1 B09_NS
lose the DB24 though, shes putting a wine fridge there → !
Quote for Tomlin Remodeling → -
Items: → -
2 x B36_NS 36 Base Cabinet @ $239.00 = $478.00 → -
1 x SB36_NS 36 Sink Base Cabinet @ $240.00 = $240.00 → -
1 x DB24_NS 24 Drawer Base Cabinet @ $274.00 = $274.00 → -
Subtotal: $992.00 → -
Total: $1054.00 → -

# husband who counted the doors, has white cabinets on his quote
# quote: 1 SB36_WS
ok so this is the rest of it → -
B36 = 4 → 2 B36_WS
B30 = 2 → 1 B30_WS
B33 = 2 → 1 B33_WS
W3636 = 6 → 3 W3636_WS
W3036 = 4 → 2 W3036_WS
W2736 = 2 → 1 W2736_WS
Marcy just looked over my shoulder. I've been counting DOORS. all of these have two doors so you know what to do → !

# changes the color of the whole quote, "On ... wrote:"
# quote: 2 B24_WS, 1 SB33_WS, 1 LS36_WS, 3 W2436_WS, 1 W3336_WS
We laid the samples on the floor last night and white is too cold for us. Swap the whole order over to gray. → !
Bettina → -
On Thu, Feb 8, 2024 at 5:20 PM Cabinet Showroom wrote: → -
Quote for Bettina Kruse → -
Items: → -
1. B24_WS — 24 Base Cabinet: 2 pcs × USD 186.00 = USD 372.00 → 2 B24_GS
2. SB33_WS — 33 Sink Base Cabinet: 1 pcs × USD 228.00 = USD 228.00 → 1 SB33_GS
3. LS36_WS — 36 Lazy Susan Cabinet: 1 pcs × USD 318.00 = USD 318.00 → 1 LS36_GS
4. W2436_WS — 24x36 Wall Cabinet: 3 pcs × USD 138.00 = USD 414.00 → 3 W2436_GS
5. W3336_WS — 33x36 Wall Cabinet: 1 pcs × USD 176.00 = USD 176.00 → 1 W3336_GS
Subtotal: USD 1508.00 → -
Total: USD 1602.25 → -

# complaint, the wrong color came
# quote: none
Yesterday your truck brought me all this in gray. I ordered and paid for NAVY. → !
B30, 2 pieces → 2 B30_NS
B21, 1 piece → 1 B21_NS
SB36, 1 piece → 1 SB36_NS
W3042, 2 pieces → 2 W3042_NS
W2142, 1 piece → 1 W2142_NS
W3621, 1 piece → 1 W3621_NS
CM4, 3 pieces → 3 CM4_NS
Your driver can pick up the wrong ones when he delivers the right ones. I will not pay twice. → !
G. Vandermeer → -

# a mother, phone text, her brother next door gets the same
# quote: none
hi its Carol from Saturday!! → -
our kitchen is below, in white. my brother next door wants his own set of the very same, put both on one bill → !
3 B30 → 6 B30_WS
1 sink base 36 → 2 SB36_WS
2 B18 → 4 B18_WS
1 LS36 → 2 LS36_WS
4 W3036 → 8 W3036_WS
2 W1836 → 4 W1836_WS
1 W3018 for over the stove → 2 W3018_WS

# answers the quote, her mother-in-law wants one too
# quote: 2 B24_WS, 1 DB18_WS, 3 W2430_WS, 1 SB33_WS
Hello Marie, my mother-in-law has seen this and would like the identical kitchen for her condo. Could you add hers, so everything a second time? → !
On Mon, Mar 3, 2025 at 9:12 AM Marie at Hillside Cabinets wrote: → -
> Quote for Dana Ruiz → -
> Items: → -
> 1. B24_WS — 24 Base Cabinet: 2 pcs × USD 190.00 = USD 380.00 → 2 B24_WS
> 2. DB18_WS — 18 Drawer Base Cabinet: 1 pcs × USD 260.00 = USD 260.00 → 1 DB18_WS
> 3. W2430_WS — 2430 Wall Cabinet: 3 pcs × USD 140.00 = USD 420.00 → 3 W2430_WS
> 4. SB33_WS — 33 Sink Base Cabinet: 1 pcs × USD 225.00 = USD 225.00 → 1 SB33_WS
> Subtotal: USD 1285.00 → -
> Total: USD 1365.31 → -

# they don't need a kitchen any more
# quote: none
2 B30_WS → -
1 SB36_WS → -
3 W3030_WS → -
Please throw this away, an offer came in and we're selling the house as it is. → !

# codes copied from the web page with the wrong color
# quote: none
B30_WS 2 → 2 B30_NS
DB30_WS 1 → 1 DB30_NS
SB36_WS 1 → 1 SB36_NS
B18GC_WS 1 → 1 B18GC_NS
W3042_WS 2 → 2 W3042_NS
W1842_WS 2 → 2 W1842_NS
PW243624_WS 1 → 1 PW243624_NS
I copied these off your website and they all came out ending in WS. We're getting the navy ones!! → !

# gives the totals, with those on the quote counted in
# quote: 2 B30_GS, 1 B18_GS, 3 W3030_GS
These are the totals for the whole kitchen, what's on my quote already is counted in. → !
5 B30 → 3 B30_GS
1 B18 → -
4 W3030 → 1 W3030_GS
2 W1830 → 2 W1830_GS
1 SB36 → 1 SB36_GS
1 DB18 → 1 DB18_GS
1 W3018 → 1 W3018_GS

# a mail meant for her husband
# quote: 2 B27_WS, 2 W2730_WS
Sorry!! What's under this was meant for Dave, not for you. We'll talk tonight, please do nothing yet. → !
Dave honey, look what they sent → -
2 W1530 → -
1 B15 → -
From: Maple Street Kitchens → -
Sent: Friday, June 6, 2025 9:55 AM → -
Quote for Allison Greer → -
Items: → -
1. B27_WS — 27 Base Cabinet: 2 pcs × USD 201.00 = USD 402.00 → -
2. W2730_WS — 2730 Wall Cabinet: 2 pcs × USD 128.00 = USD 256.00 → -
Subtotal: USD 658.00 → -
Total: USD 699.13 → -

# the second bathroom is missing on the quote
# quote: 1 V3021_WS, 2 VSD1521_WS, 1 W2130_WS
You only have the guest bathroom on here. The boys' one is exactly like it and is missing! → !
And for the mudroom, but gray because of the dog: → !
2 B21 → 2 B21_GS
2 W2136 → 2 W2136_GS
On Tue, Feb 18, 2025 at 10:47 AM Harbor Kitchen & Bath wrote: → -
Quote for Melissa Dunn → -
Items: → -
1. V3021_WS — 30 Vanity Cabinet: 1 pcs × USD 230.00 = USD 230.00 → 1 V3021_WS
2. VSD1521_WS — 15 Vanity Drawer Cabinet: 2 pcs × USD 165.00 = USD 330.00 → 2 VSD1521_WS
3. W2130_WS — 2130 Wall Cabinet: 1 pcs × USD 112.00 = USD 112.00 → 1 W2130_WS
Subtotal: USD 672.00 → -
Total: USD 714.00 → -

# two bathrooms alike, one laundry
# quote: none
White in all the rooms → !
Kids' bath and guest bath, for each of them → !
1 V3021 → 2 V3021_WS
2 VSD1221 → 4 VSD1221_WS
1 W2130 → 2 W2130_WS
1 BF3 → 2 BF3_WS
Laundry (there's just the one) → !
2 W3030 → 2 W3030_WS
1 SB30 → 1 SB30_WS
1 B18 → 1 B18_WS
1 W1230 → 1 W1230_WS

# answers below the pasted quote, one line in another color
# quote: 3 B30_WS, 1 SB36_WS, 2 W3036_WS
Quote for Walter Pike → -
Items: → -
1. B30_WS — 30 Base Cabinet: 3 pcs × USD 212.00 = USD 636.00 → -
2. SB36_WS — 36 Sink Base Cabinet: 1 pcs × USD 240.00 = USD 240.00 → 1 SB36_GS
3. W3036_WS — 3036 Wall Cabinet: 2 pcs × USD 165.00 = USD 330.00 → -
Subtotal: USD 1206.00 → -
Total: USD 1281.38 → -
No. 2 rather in gray, it stands by itself under the window. → !
And next to it, in that same gray: → !
1 B24 → 1 B24_GS
1 DB12 → 1 DB12_GS
2 BEP → 2 BEP_GS
1 TK8 → 1 TK8_GS
`;
