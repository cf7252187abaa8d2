import { Component, createRef } from "react";
import { isAimedAt } from "./presses";

interface Place {
  readonly element: Element;
  readonly top: number;
}

interface HeldInPlaceProps {
  /** The scroll position is corrected only when this value changes. If undefined, it is corrected after each rendering. */
  readonly during?: unknown;
}

/**
 * Keeps the element under the pointer, or else the focused one, in its place when notices above it appear or disappear.
 * The browser does this only for the topmost visible element.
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

  /** Scrolling container around this component. No other container is scrolled. */
  private get page(): Element | null | undefined {
    return this.mark.current?.closest(".scroller");
  }
}
