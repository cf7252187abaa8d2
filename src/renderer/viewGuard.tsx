import { Component, type ReactNode } from "react";
import type { WindowState } from "./bridge/bridge";

interface ViewGuardProps {
  readonly state: WindowState;
  readonly children: ReactNode;
}

/** After an error, draws the view again with the next state. React alone would leave the page empty. */
export class ViewGuard extends Component<ViewGuardProps, { readonly hasFailed: boolean }> {
  override state = { hasFailed: false };

  static getDerivedStateFromError() {
    return { hasFailed: true };
  }

  override componentDidUpdate(before: ViewGuardProps) {
    if (this.state.hasFailed && before.state !== this.props.state) this.setState({ hasFailed: false });
  }

  override render() {
    if (!this.state.hasFailed) return this.props.children;
    return (
      <div className="empty" data-news="problem">
        <p>This can't be shown now. Close the window and open it again.</p>
      </div>
    );
  }
}
