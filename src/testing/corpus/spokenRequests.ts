export const SPOKEN_REQUESTS = String.raw`
# the issue
2 B30 | change the 30s to 33s | =0 B30; +2 B33 | discount 30%
2 B30; 1 W3036; 1 W3030 | take off the uppers but not the b30 | =0 W3036; =0 W3030 | =0 B30
 | two b36 for 300 total | +2 B36 @150 | +2 B36 @300
 | assembly 25 a box for 8 boxes | assembly fee 200 | assembly fee 25
 | he isn't tax exempt | - | tax exempt
 | he asked for 10 % off, I told him no | - | discount 10%
 | don't forget tax | tax default | tax none
 | two b30, assembled, not flat pack | +2 B30; assembled | unassembled
 | project name is Lake House | project Lake House | name Lake House
 | two bases for the kitchen | +2 B30 | name Kitchen
`;
