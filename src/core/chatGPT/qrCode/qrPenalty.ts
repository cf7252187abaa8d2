const LIKE_A_FINDER = /(?=00001011101|10111010000)/g;

/** Rates how hard a QR code is to scan, by the rules of the QR standard. Lower is better. */
export function qrPenalty(rows: readonly string[]): number {
  const columns = rows.map((_, x) => rows.map(row => row.charAt(x)).join(""));
  const lines = [...rows, ...columns];
  return sum(lines.map(runs)) + 40 * sum(lines.map(finders)) + 3 * squares(rows) + imbalance(rows.join(""));
}

function runs(line: string): number {
  return sum(line.match(/0{5,}|1{5,}/g)?.map(run => run.length - 2) ?? []);
}

function finders(line: string): number {
  return line.match(LIKE_A_FINDER)?.length ?? 0;
}

/** Counts blocks of 2 × 2 squares in one colour, including overlapping blocks. */
function squares(rows: readonly string[]): number {
  return sum(
    rows.slice(1).map((row, above) => {
      const pairs = Array.from(row, (module, x) => module + (rows[above]?.charAt(x) ?? ""));
      return pairs.filter((pair, x) => (pair === "00" || pair === "11") && pair === pairs[x + 1]).length;
    }),
  );
}

/** Penalty that grows with each 5 % by which the share of dark squares differs from half. */
function imbalance(modules: string): number {
  const dark = modules.replaceAll("0", "").length;
  return 10 * (Math.ceil(Math.abs(20 * dark - 10 * modules.length) / modules.length) - 1);
}

function sum(numbers: readonly number[]): number {
  return numbers.reduce((total, number) => total + number, 0);
}
