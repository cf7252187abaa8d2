/** The milliseconds that this process has worked. Unlike a clock, it stands still while other programs have their turn. */
export function processorTime(): number {
  const { user, system } = process.cpuUsage();
  return (user + system) / 1_000;
}
