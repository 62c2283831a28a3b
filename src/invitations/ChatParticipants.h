#pragma once

#include "Person.h"

#include <QSet>
#include <vector>

/// The people who can be selected for a new or an existing chat. Agents of other people only take part in
/// direct chats, so they can only be selected alone, and only for a new chat.
class ChatParticipants {
public:
    struct Choice {
        /// The user's own agents. The search doesn't filter them.
        std::vector<Person> vyns;
        /// The contacts that match the search.
        std::vector<Person> contacts;
        std::vector<Person> selected;
        /// The ids of people who are already in the chat.
        QSet<QString> excluded;
        QString query;
        /// Whether people are being added to an existing chat.
        bool adding = false;
    };
    explicit ChatParticipants(const Choice& choice);

    /// Whether a click on this person may change the selection.
    bool canSelect(const Person& person) const;
    bool canSubmit() const;

    /// The user's agents that match the search.
    std::vector<Person> owned;
    /// The contacts, without the user's agents and people who are already in the chat.
    std::vector<Person> others;
    /// The selected people, without those who are already in the chat. The user's agents have their current
    /// names.
    std::vector<Person> selected;

private:
    bool isDirectOnly(const Person& person) const;
    bool holdsDirectOnly() const;

    QSet<QString> ownedIDs;
    bool adding;
};
