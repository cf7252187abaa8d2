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
`;
