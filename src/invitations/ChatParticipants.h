#pragma once

#include "Person.h"

#include <QSet>
#include <vector>

/// Who can be chosen for a new chat, or for one that exists. Somebody else's agent only ever talks with one
/// person: it can be the single choice for a new chat, and nothing else.
class ChatParticipants {
public:
    struct Choice {
        /// The user's own agents, all of them.
        std::vector<Person> vyns;
        /// What the search has left of the contacts.
        std::vector<Person> contacts;
        std::vector<Person> selected;
        /// They are in the chat already.
        QSet<QString> excluded;
        /// What is searched for.
        QString query;
        /// People are added to a chat that exists.
        bool adding = false;
    };
    explicit ChatParticipants(const Choice& choice);

    /// Whether a click on this person may change the selection.
    bool canSelect(const Person& person) const;
    bool canSubmit() const;

    /// The user's agents that match the search.
    std::vector<Person> owned;
    /// Everybody else.
    std::vector<Person> others;
    /// As it may be, each agent as it is now.
    std::vector<Person> selected;

private:
    bool isDirectOnly(const Person& person) const;
    bool holdsDirectOnly() const;

    QSet<QString> ownedIDs;
    bool adding;
};
