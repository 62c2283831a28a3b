#include "DecisionDrafts.h"

#include "DecisionAnswers.h"

#include <QScopeGuard>

DecisionDrafts::Draft DecisionDrafts::of(const QString& key) const {
    const auto& known = drafts.value();
    const auto found = known.find(key);
    return found == known.end() ? Draft() : found->second;
}

template <class Change>
void DecisionDrafts::edit(const QString& key, Change change) {
    auto changed = drafts.value();
    change(changed[key]);
    if (changed[key] == Draft())
        changed.erase(key);
    drafts = std::move(changed);
}

void DecisionDrafts::choose(const DecisionTarget& target, const QString& option) {
    edit(target.pendingKey, [&](Draft& draft) {
        draft.text.clear();
        if (draft.chosen.removeAll(option) > 0)
            return;
        if (target.card.multiple != true)
            draft.chosen.clear();
        draft.chosen += option;
    });
}

void DecisionDrafts::write(const QString& key, const QString& text) {
    edit(key, [&](Draft& draft) {
        draft.text = text;
        if (!text.isEmpty())
            draft.chosen.clear();
    });
}

void DecisionDrafts::send(const DecisionTarget& target, std::optional<DecisionReply> reply) {
    if (target.isEmpty() || of(target.pendingKey).checking)
        return;
    edit(target.pendingKey, [](Draft& draft) {
        draft.checking = true;
        draft.error.clear();
    });
    scope.start(submit(target, std::move(reply)));
}

Task<> DecisionDrafts::submit(DecisionTarget target, std::optional<DecisionReply> reply) {
    const auto key = target.pendingKey;
    const auto done = qScopeGuard([&] { edit(key, [](Draft& draft) { draft.checking = false; }); });
    try {
        const bool answers = reply.has_value();
        co_await target.submit(std::move(reply));
        if (answers)
            edit(key, [](Draft& draft) { draft = {.checking = true}; });
    } catch (const std::exception& failure) {
        const bool isPending = session.get<DecisionAnswers>().isPending(key);
        const auto reason = isPending ? tr("The answer hasn’t been confirmed yet.") : describe(failure);
        edit(key, [&](Draft& draft) { draft.error = reason; });
    }
}

#include "moc_DecisionDrafts.cpp"
