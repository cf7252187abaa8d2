export const PASTED_LISTS = String.raw`
# the issue
BBC36-12 * 2 → 2 BBC36-12

10 ea 8' toe kick → 10 TK8

B30-2 → 2 B30

2B30 → 2 B30

B30 2ct → 2 B30

2 each of B30, B36 → 2 B30, 2 B36

3⇥BF3⇥15 → ?

TK8 4 @ 8' → 4 TK8

B30/B24 2 each → 2 B30, 2 B24

2-b24 1-b36 1-ls36 → 2 B24, 1 B36, 1 LS36

roll out tray for B24 → 1 ROLL-OUT24

corner base 36 → ?

W3336 not W3036 → 1 W3336

either B30 or SB30 → ?

Assembled: No → RTA
B30 → 1 B30

my guys will put them together → RTA
B30 → 1 B30

12 24" base cabinet → 12 B24

# rows about other rows
2 B30 → 2 B30
W3036 → 1 W3036
sorry, W3042 → ?
no make that four → ?
forget the B30s → ?
W1836 not W3036 → ?

ADD → -
2 B30 → 2 B30
REMOVE → -
B24 → ?
KITCHEN → -
B18 → 1 B18

Already have: → -
W3036 x2 → ?

# what may be off
got the SB36 already → ?
need 4 W3036, already got 2 → ?
if the 36 is too big do a B33 → ?
return 1 B15 → ?
deduct 1 DB18 → -
instead of a B24 use a B27 → 1 B27
W2442 – was W2436 → 1 W2442
W1236 above B12 → ?

# runs along a wall
B15 DB18 B15 → 2 B15, 1 DB18
B24+B18+SB36 → 1 B24, 1 B18, 1 SB36
LOT 14 - B30(2) SB36(1) W3036(2) → 2 B30, 1 SB36, 2 W3036
b24(2)b18(1) → 2 B24, 1 B18
4 cabinets B30 B30 B24 SB36 → 2 B30, 1 B24, 1 SB36
B18L B18R → 2 B18
VSD3621L VSD3621R → 1 VSD3621L, 1 VSD3621R

# what a number counts
W3036 2 adjustable shelves → 1 W3036
B15 - 3 weeks lead time → 1 B15
B21 for job 2 → 1 B21
3 pairs W0936 → 6 W0936
dos W3036 → 2 W3036
double B24 → ?
`;
