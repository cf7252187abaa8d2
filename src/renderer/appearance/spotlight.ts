/** Moves the theme's spotlight with the pointer, at most once per frame. */
export function startSpotlight(root: HTMLElement): void {
  let pointer = { clientX: 0, clientY: 0 };
  let isWaiting = false;
  const follow = () => {
    isWaiting = false;
    root.style.setProperty("--spot-x", `${pointer.clientX}px`);
    root.style.setProperty("--spot-y", `${pointer.clientY}px`);
  };
  const moved = (event: PointerEvent) => {
    if (root.dataset.spotlight !== "1") return;
    pointer = event;
    if (!isWaiting) requestAnimationFrame(follow);
    isWaiting = true;
  };
  document.addEventListener("pointermove", moved, { passive: true });
}
