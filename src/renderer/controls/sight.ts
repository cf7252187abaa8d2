const listeners = new WeakMap<Element, (isInSight: boolean) => void>();
let observer: IntersectionObserver | undefined;

/**
 * Calls `listener` whenever the element becomes visible or invisible, and once at the beginning. Returns a function
 * that stops this.
 */
export function watchSight(element: Element, listener: (isInSight: boolean) => void): () => void {
  observer ??= new IntersectionObserver(changes => {
    for (const { target, isIntersecting } of changes) listeners.get(target)?.(isIntersecting);
  });
  listeners.set(element, listener);
  observer.observe(element);
  return () => {
    listeners.delete(element);
    observer?.unobserve(element);
  };
}
