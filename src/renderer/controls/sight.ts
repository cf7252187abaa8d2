const listeners = new WeakMap<Element, (isInSight: boolean) => void>();
let observer: IntersectionObserver | undefined;

/** Says whether any of an element can be seen, after the next frame and at each change. Gives what ends that. */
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
