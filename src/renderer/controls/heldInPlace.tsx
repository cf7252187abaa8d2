import { Component, createRef } from "react";
import { isAimedAt } from "./presses";

interface Place {
  readonly element: Element;
  readonly top: number;
}

interface HeldInPlaceProps {
  /** It only looks after what comes with a change of this. */
  readonly during?: unknown;
}

/**
 * Stands unseen in a long page that is drawn again with each state. What is under the pointer there stays while notices come and
 * go above it; without a pointer, what has the focus does. The browser by itself only keeps what is at the page's top.
 */
export class HeldInPlace extends Component<HeldInPlaceProps> {
  private readonly mark = createRef<HTMLElement>();

  override shouldComponentUpdate({ during }: HeldInPlaceProps): boolean {
    return during === undefined || during !== this.props.during;
  }

  override getSnapshotBeforeUpdate(): readonly Place[] {
    const within = (state: ":hover" | ":focus") => [...(this.page?.querySelectorAll(state) ?? [])];
    const pointed = isAimedAt(document.documentElement) ? within(":hover").reverse() : [];
    const elements = pointed.length > 0 ? pointed : within(":focus");
    return elements.map(element => ({ element, top: element.getBoundingClientRect().top }));
  }

  override componentDidUpdate(_props: unknown, _state: unknown, places: readonly Place[]): void {
    const held = places.find(({ element }) => element.checkVisibility());
    const moved = held ? held.element.getBoundingClientRect().top - held.top : 0;
    if (moved !== 0) this.page?.scrollBy({ top: moved, behavior: "instant" });
  }

  override render() {
    return <i ref={this.mark} hidden />;
  }

  /** The pointer may be at a list beside it, which scrolls by rules of its own. */
  private get page(): Element | null | undefined {
    return this.mark.current?.closest(".scroller");
  }
}
