import type { ChatGPTBadgeState } from "../../core/chatGPT/chatGPTView";
import { Button, classes } from "../controls/controls";
import { send } from "../panel/send";

/** Bar with ChatGPT's last command and a Stop button. The panel shows it while ChatGPT can control the app. */
export function ChatGPTBadge({ badge: { isConnecting, last, lastInFull } }: { readonly badge: ChatGPTBadgeState }) {
  return (
    <div className="chatgpt-badge unasked">
      <span className={classes("chatgpt-dot", isConnecting && "waiting")} />
      <p className="one-line" data-news title={lastInFull}>
        <strong>{isConnecting ? "ChatGPT connecting…" : "ChatGPT"}</strong> {last}
      </p>
      <Button small label="Stop ChatGPT control" title="Turn ChatGPT control off" onClick={() => send("stopChatGPT")}>
        Stop
      </Button>
    </div>
  );
}
