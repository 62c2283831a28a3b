#include "QuickAskModel.h"

#include "ChatHistory.h"

#include <QPointer>

QuickAskModel::QuickAskModel() {
    draft.setBinding([this]() -> AskVynDraft* {
        return store.value() ? store->session.get<QuickAsk>().draft.value() : nullptr;
    });
}

void QuickAskModel::begin() {
    store->session.get<QuickAsk>().begin();
}

void QuickAskModel::ask(const QStringList& messages, Conversation* conversation) {
    AskInput input{.conversation = conversation->shared_from_this()};
    for (const auto& id : messages)
        if (const auto message = conversation->history.loadedMessage(id))
            input.messages.push_back(*message);
    if (input.messages.empty())
        return;
    store->session.get<QuickAsk>().open(std::move(input), [place = QPointer(this), messages] {
        if (place)
            Q_EMIT place->asked(messages);
    });
}

void QuickAskModel::close() {
    store->session.get<QuickAsk>().close();
}

#include "moc_QuickAskModel.cpp"
