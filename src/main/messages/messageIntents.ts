import type { AppModel } from "../../app/appModel";
import type { IntentTable } from "../../core/bridge/intents";
import { MessageChannel } from "../../core/messages/messageChannel";
import { MESSAGE_FIELDS, type MessageIntents } from "../../core/messages/messageView";
import { isOneOf } from "../../core/values/equal";

export function messageIntents(app: AppModel): IntentTable<MessageIntents> {
  const { messages } = app;
  return {
    messageDocument: (id, channel) => {
      const isShown = app.activeDocument?.selectedID === id;
      if (isShown && MessageChannel.isChannel(channel)) messages.messageDocument(channel);
    },
    messagePaymentLink: (id, channel) => {
      if (typeof id === "string" && MessageChannel.isChannel(channel)) messages.messagePaymentLink(id, channel);
    },
    updateMessage: (field, text) => {
      if (isOneOf(MESSAGE_FIELDS, field) && typeof text === "string") messages.form?.update(field, text);
    },
    sendMessage: () => messages.form?.send(),
    closeMessage: () => messages.close(),
    leaveMessage: () => messages.leave(),
  };
}
