#include "ChatParticipants.h"

#include "SearchText.h"

#include <algorithm>
#include <map>

namespace {

QStringList wordsOf(QString query) {
    while (query.startsWith('@'))
        query.remove(0, 1);
    return query.simplified().split(' ', Qt::SkipEmptyParts);
}

bool matches(const Person& person, const QStringList& words) {
    const auto name = foldedForSearch(person.name());
    const auto username = foldedForSearch(person.username.value_or(QString()));
    return std::ranges::all_of(words, [&](const QString& word) {
        const auto folded = foldedForSearch(word);
        return name.contains(folded) || username.contains(folded);
    });
}

} // namespace

ChatParticipants::ChatParticipants(const Choice& choice)
    : adding(choice.adding) {
    auto seen = choice.excluded;
    const auto isNew = [&](const Person& person) {
        const bool known = seen.contains(person.id);
        seen.insert(person.id);
        return !known;
    };
    const auto words = wordsOf(choice.query);
    std::map<QString, Person> agents;
    for (const auto& vyn : choice.vyns) {
        if (!isNew(vyn))
            continue;
        agents.emplace(vyn.id, vyn);
        ownedIDs.insert(vyn.id);
        if (matches(vyn, words))
            owned.push_back(vyn);
    }
    for (const auto& contact : choice.contacts)
        if (isNew(contact) && !(adding && contact.showsVynBadge()))
            others.push_back(contact);
    for (const auto& person : choice.selected) {
        const auto agent = agents.find(person.id);
        if (!choice.excluded.contains(person.id))
            selected.push_back(agent == agents.end() ? person : agent->second);
    }
}

bool ChatParticipants::isDirectOnly(const Person& person) const {
    return person.showsVynBadge() && !ownedIDs.contains(person.id);
}

bool ChatParticipants::holdsDirectOnly() const {
    return std::ranges::any_of(selected, [this](const Person& person) { return isDirectOnly(person); });
}

bool ChatParticipants::canSelect(const Person& person) const {
    const bool isSelected = std::ranges::find(selected, person.id, &Person::id) != selected.end();
    return isSelected || (!adding && selected.empty()) || (!isDirectOnly(person) && !holdsDirectOnly());
}

bool ChatParticipants::canSubmit() const {
    return !selected.empty() && ((!adding && selected.size() == 1) || !holdsDirectOnly());
}
