#include "SavedApprovalModel.h"

#include "ChatDestination.h"

SavedApprovalModel::SavedApprovalModel() {
    derive(known, [](const ChatDecision&) { return true; });
    derive(stale, [this](const ChatDecision&) { return !current; });
    derive(details, [](const ChatDecision& card) {
        auto lines = card.result() ? card.information() : QStringList();
        for (auto& line : lines)
            line = ChatDecision::visible(line);
        return lines;
    });
    derive(inChat, [this](const ChatDecision&) { return record.value().destination().has_value(); });
}

void SavedApprovalModel::begin() {
    target = DecisionTarget::of(record, store->session).value_or(DecisionTarget());
}

void SavedApprovalModel::showInChat() {
    if (const auto conversation = record.value().destination())
        store->session.get<ChatDestination>().open(*conversation, record.value().id);
}

#include "moc_SavedApprovalModel.cpp"
