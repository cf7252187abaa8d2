import { HelpModel } from "../../app/help/helpModel";
import { helpState } from "../../app/help/helpState";
import type { IntentTable } from "../../core/bridge/intents";
import type { HelpIntents } from "../../core/help/helpView";
import type { AppWindows } from "../shell/appWindows";
import { OrdinaryWindow, type WhenReady, type WindowSurroundings } from "../shell/ordinaryWindow";
import { keysToOtherWindows } from "../shell/windowKeys";

type Windows = Pick<AppWindows, "openSettings" | "openChatGPT" | "showPalette" | "startTour" | "useSearch">;

/** Help window. Contains its own model, because no other part of the app needs it. */
export class HelpWindow extends OrdinaryWindow<"help"> {
  private readonly help: HelpModel;
  /** Letters typed while the window was still opening. */
  private typedAhead = "";
  private hasDrawn = false;

  constructor(surroundings: WindowSurroundings, windows: Windows) {
    const help = new HelpModel(() => surroundings.push.schedule());
    super(surroundings, {
      kind: "help",
      width: 820,
      height: 560,
      minimumWidth: 680,
      minimumHeight: 440,
      state: () => helpState(help),
      intents: helpIntents(help, windows),
      keys: {
        ...keysToOtherWindows(windows),
        Escape: () => {
          if (!help.clearQuery()) this.hide();
        },
        ArrowUp: () => help.moveSelection(-1),
        ArrowDown: () => help.moveSelection(1),
        "Ctrl+KeyF": () => help.requestFocus(),
      },
    });
    this.help = help;
  }

  /** Opens Help with this topic. If `topicID` is undefined, the window shows the same topic and search as last time. */
  openAt(topicID: string | undefined, whenReady: WhenReady): void {
    if (topicID !== undefined) {
      this.help.clearQuery();
      this.help.select(topicID);
    }
    this.help.requestFocus();
    this.typedAhead = "";
    this.hasDrawn = false;
    this.open(show => {
      this.hasDrawn = true;
      this.typeAhead("");
      whenReady(show);
    });
  }

  /**
   * Puts letters typed while Help opens into the search field. Waits for the page, which first selects the text so that
   * typing replaces it.
   */
  typeAhead(letters: string): void {
    this.typedAhead += letters;
    if (this.hasDrawn && this.typedAhead) this.help.query = this.typedAhead;
  }
}

function helpIntents(help: HelpModel, windows: Windows): IntentTable<HelpIntents> {
  return {
    setQuery: text => {
      if (typeof text === "string") help.type(text);
    },
    select: topicID => {
      if (typeof topicID === "string") help.select(topicID);
    },
    startTour: () => windows.useSearch(() => windows.startTour()),
    openChatGPT: () => windows.openChatGPT(),
  };
}
