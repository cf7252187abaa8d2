/*
 * Reads and changes whether Windows starts the app at login. Windows' entries decide:
 * `refreshLogin` and `setLogin` read them back after writing and publish what they find, so a
 * write without effect doesn't show as done. Entries are addressed by their arguments, `loginArgs`
 * for the current kind and none for the older one.
 */
import type { LoginState } from "../../core/settings/settingsView";
import type { LoginItem } from "../../core/shell/loginItem";
import { WindowsLaunch } from "../../core/shell/windowsLaunch";
import { describe } from "../../core/values/errors";

const { loginArgs, legacyMove, startsAtLogin } = WindowsLaunch;
const NOT_ALLOWED = "Windows did not allow Quorvel Tessan to start at sign-in. Check Settings → Apps → Startup.";

/** Setting to start the app when the user signs in to Windows. Windows stores it, and the user can also change it there. */
export class LoginModel {
  state: LoginState = { enabled: false, message: null };

  constructor(
    private readonly item: LoginItem,
    private readonly notify: () => void,
  ) {}

  refreshLogin(): void {
    try {
      // Gives a user with an older entry one with `loginArgs`, on or off as `move.enabled` says.
      const move = legacyMove(this.item.read(loginArgs), this.item.read([]));
      if (move) this.item.write(loginArgs, true, move.enabled);
    } catch (error) {
      console.error("Tessan couldn't update its Start at login entry.", describe(error));
    }
    // Keeps the message, so a refresh doesn't hide a failed change.
    this.change({ ...this.state, enabled: this.isOn() });
  }

  setLogin(isWanted: boolean): void {
    let failure: string | null = null;
    try {
      // The older entry has to go too, because either kind alone makes `isOn` true.
      if (!isWanted) this.item.write([], false);
      this.item.write(loginArgs, isWanted);
    } catch (error) {
      failure = `Could not change login setting: ${describe(error)}`;
    }
    const enabled = this.isOn();
    this.change({ enabled, message: failure ?? (isWanted && !enabled ? NOT_ALLOWED : null) });
  }

  private isOn(): boolean {
    return [loginArgs, []].some(args => startsAtLogin(this.item.read(args)));
  }

  private change(state: LoginState): void {
    this.state = state;
    this.notify();
  }
}
