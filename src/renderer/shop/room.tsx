import { Component, createRef, type ReactNode } from "react";
import { isAimedAt } from "../controls/presses";

interface RoomProps {
  /** True while the response to a click in `children` is pending. */
  readonly isWaiting: boolean;
  readonly children: ReactNode;
}

/** Box for content that updates automatically. Doesn't shrink while the user may be about to click something below it. */
export class Room extends Component<RoomProps> {
  private readonly box = createRef<HTMLDivElement>();

  override getSnapshotBeforeUpdate(): number {
    return this.isHeld() ? (this.box.current?.getBoundingClientRect().height ?? 0) : 0;
  }

  override componentDidUpdate(_props: unknown, _state: unknown, height: number): void {
    if (height > 0) this.box.current?.style.setProperty("min-height", `${height}px`);
    else this.giveBack();
  }

  override componentDidMount(): void {
    for (const act of ["pointerover", "keydown"]) document.addEventListener(act, this.giveBack);
  }

  override componentWillUnmount(): void {
    for (const act of ["pointerover", "keydown"]) document.removeEventListener(act, this.giveBack);
  }

  override render(): ReactNode {
    return <div ref={this.box}>{this.props.children}</div>;
  }

  private readonly giveBack = (): void => {
    if (!this.isHeld()) this.box.current?.style.removeProperty("min-height");
  };

  private isHeld(): boolean {
    const section = this.box.current?.parentElement;
    return this.props.isWaiting || (isAimedAt(document.documentElement) && section?.matches(":has(~ :hover)") === true);
  }
}
