#include "MentionCandidates.h"

#include "ChatDraft.h"
#include "FoldedText.h"
#include "Membership.h"

#include <algorithm>

namespace {

constexpr size_t maxPeople = 6;

bool matches(const ChatMentionCandidate& candidate, const QString& typed) {
    const auto wanted = foldedForSearch(typed);
    return foldedForSearch(candidate.displayName).contains(wanted) ||
           foldedForSearch(candidate.insertionText()).contains(wanted) ||
           (candidate.username && foldedForSearch(*candidate.username).contains(wanted));
}

} // namespace

void MentionCandidates::begin() {
    query.onChange(this, [this] {
        dismissed = false;
        selected = 0;
    });
    found.onChange(this, [this] {
        std::vector<Row> next;
        for (const auto& [id, name, username] : found.value())
            next.push_back({id, name, username ? '@' + *username : QString()});
        rows.set(std::move(next));
    });
    query.setBinding([this] {
        auto draft = conversation->draft.editor();
        draft.text.insert(draft.selection.location, composed.value());
        draft.selection.location += composed.value().size();
        return draft.query();
    });
    found.setBinding([this] { return candidates(); });
}

std::vector<ChatMentionCandidate> MentionCandidates::candidates() const {
    const auto& typed = query.value();
    if (!typed || dismissed || conversation->chat.value().type != u"group")
        return {};
    std::vector<ChatMentionCandidate> people;
    if (conversation->membership.canMentionAll())
        people.push_back({.id = QStringLiteral("all"), .displayName = tr("Everyone")});
    for (const auto& member : conversation->membership.members())
        if (member.user && member.userId != conversation->accountID())
            people.push_back({member.userId, member.user->name(), member.user->username});
    std::erase_if(people, [&](const auto& person) { return !matches(person, typed->text); });
    people.resize(std::min(people.size(), maxPeople));
    return people;
}

bool MentionCandidates::press(int key) {
    if (found.value().empty())
        return false;
    switch (key) {
    case Qt::Key_Return:
    case Qt::Key_Enter:
    case Qt::Key_Tab:
        choose(selected);
        return true;
    case Qt::Key_Escape:
        dismissed = true;
        return true;
    case Qt::Key_Down:
        return moveBy(1);
    case Qt::Key_Up:
        return moveBy(-1);
    default:
        return false;
    }
}

bool MentionCandidates::moveBy(int step) {
    const int count = int(found.value().size());
    selected = (selected + count + step) % count;
    return true;
}

void MentionCandidates::choose(int row) {
    const auto& people = found.value();
    if (people.empty())
        return;
    auto draft = conversation->draft.editor();
    draft.insert({people[std::min(size_t(row), people.size() - 1)]});
    conversation->draft.setEditor(std::move(draft));
    // If a comma follows, the caret is still directly after the mention, which would open the list again.
    dismissed = true;
}

#include "moc_MentionCandidates.cpp"
