#include "ContactsStore.h"

#include "APIRequest.h"
#include "Clock.h"
#include "ContactChange.h"
#include "FoldedText.h"

#include <QScopeGuard>
#include <QSet>
#include <QVariant>
#include <algorithm>

namespace {

constexpr int pageSize = 50;

struct Look {
    const char* title;
    const char* icon;
    const char* search;
};

/// In the order of `ContactsStore::Directory`.
constexpr Look looks[] = {{QT_TRANSLATE_NOOP("ContactsStore", "All contacts"), "person.2",
                           QT_TRANSLATE_NOOP("ContactsStore", "Search contacts")},
                          {QT_TRANSLATE_NOOP("ContactsStore", "Requests"), "tray",
                           QT_TRANSLATE_NOOP("ContactsStore", "Search requests")},
                          {QT_TRANSLATE_NOOP("ContactsStore", "Sent"), "paperplane",
                           QT_TRANSLATE_NOOP("ContactsStore", "Search sent requests")},
                          {QT_TRANSLATE_NOOP("ContactsStore", "Blocked"), "nosign",
                           QT_TRANSLATE_NOOP("ContactsStore", "Search blocked contacts")},
                          {QT_TRANSLATE_NOOP("ContactsStore", "Add contact"), "person.badge.plus",
                           QT_TRANSLATE_NOOP("ContactsStore", "Find by name or username")}};

bool contains(const std::vector<Contact>& contacts, const QString& id) {
    return std::ranges::find(contacts, id, &Contact::id) != contacts.end();
}

void remove(std::vector<Contact>& contacts, const QString& id) {
    std::erase_if(contacts, [&](const Contact& contact) { return contact.id() == id; });
}

} // namespace

ContactsStore::ContactsStore(Session session)
    : session(std::move(session)) {
    searchTitle.setBinding([this] { return tr(looks[size_t(tab.value())].search); });
    selectedID.setBinding([this] { return selected.value() ? selected.value()->id : QString(); });
}

QVariantList ContactsStore::directories() {
    QVariantList directories;
    for (const auto& look : looks)
        directories.append(QVariantMap{{"title", tr(look.title)}, {"icon", look.icon}});
    return directories;
}

QString ContactsStore::query() const {
    auto query = search.value().trimmed();
    if (tab == Directory::search && query.startsWith('@'))
        query.remove(0, 1);
    return query;
}

QString ContactsStore::serverQuery() const {
    return isRequests(tab) ? QString() : search.value();
}

std::vector<Contact> ContactsStore::displayed() const {
    auto shown = contacts.value();
    const auto term = foldedForSearch(query());
    if (isRequests(tab) && !term.isEmpty())
        std::erase_if(shown, [&](const Contact& contact) {
            const auto& username = contact.person.username;
            return !foldedForSearch(contact.person.name()).contains(term) &&
                   !(username && foldedForSearch('@' + *username).contains(term));
        });
    if (tab == Directory::people)
        std::ranges::stable_partition(shown, [&known = preferences.value()](const Contact& contact) {
            const auto found = known.find(contact.id());
            return found != known.end() && found->second.starred;
        });
    return shown;
}

std::optional<ContactRequest> ContactsStore::request() const {
    const auto& person = selected.value();
    const auto& known = requests.value();
    const auto found = std::ranges::find_if(
        known, [&](const ContactRequest& request) { return person && request.contact.id() == person->id; });
    return found == known.end() ? std::nullopt : std::optional(*found);
}

bool ContactsStore::isShown(const QString& id) const {
    return contains(displayed(), id);
}

Task<> ContactsStore::load(Load what) {
    requestedReloads += what.quiet;
    // The user is waiting for another load. When it ends, it reloads the list because `requestedReloads` has
    // changed.
    if (what.quiet && loading)
        co_return;
    const int number = ++current;
    co_await read(what, number);
    // A newer load takes care of later changes. Otherwise, two loads could restart each other forever.
    if (number == current && completedReloads != requestedReloads)
        co_await load({.quiet = true});
}

Task<> ContactsStore::read(Load what, int number) {
    const int known = requestedReloads;
    if (!what.quiet) {
        loading = true;
        error = QString();
    }
    const auto finished = qScopeGuard([&] {
        if (number == current)
            loading = false;
    });
    QString problem;
    try {
        co_await fetch(what, number);
    } catch (const std::exception& failure) {
        problem = describe(failure);
    }
    if (number != current)
        co_return;
    error = problem;
    if (!what.append)
        completedReloads = known;
}

Task<> ContactsStore::fetch(Load what, int number) {
    const auto wanted = query();
    const auto shown = qsizetype(contacts.value().size());
    // Reload all pages that were shown.
    const bool isOne = what.append || (previewing && !wanted.isEmpty());
    const auto pages = isOne ? 1 : std::max<qsizetype>(1, (shown + pageSize - 1) / pageSize);
    // Wait for a pause in typing, so that not every letter sends a request.
    if (!isRequests(tab) && !wanted.isEmpty())
        co_await sleepFor(250ms);
    Found found;
    for (qsizetype page = 0; page < pages && (page == 0 || found.more); ++page) {
        if (number != current)
            co_return;
        co_await fetchPage(found, wanted, qsizetype(found.contacts.size()) + (what.append ? shown : 0));
    }
    if (number == current)
        merge(what, wanted, std::move(found));
}

Task<> ContactsStore::fetchPage(Found& found, QString query, qsizetype offset) const {
    if (tab == Directory::search) {
        if (query.isEmpty())
            co_return;
        const auto people = co_await session.read<std::vector<Person>>(
            APIRequest("/users/search", HTTPMethod::get, Parameters{{"q", query}}));
        for (const auto& person : people)
            if (person.id != session.account.id)
                found.contacts.push_back({.person = person});
        co_return;
    }
    Parameters parameters{{"limit", QString::number(pageSize)}, {"offset", QString::number(offset)}};
    if (isRequests(tab)) {
        parameters["direction"] = tab == Directory::sent ? "sent" : "received";
        auto page = co_await session.read<ContactPage<ContactRequest>>(
            APIRequest("/contacts/requests", HTTPMethod::get, parameters));
        for (auto& request : page.items) {
            found.contacts.push_back(request.contact);
            found.requests.push_back(std::move(request));
        }
        found.more = page.hasMore;
    } else {
        parameters["q"] = query;
        parameters["blocked"] = tab == Directory::blocked ? "true" : "false";
        auto page = co_await session.read<ContactPage<Contact>>(
            APIRequest("/contacts/people", HTTPMethod::get, parameters));
        std::ranges::move(page.items, std::back_inserter(found.contacts));
        found.more = page.hasMore;
    }
}

void ContactsStore::merge(Load what, const QString& query, Found found) {
    Qt::beginPropertyUpdateGroup();
    const auto grouped = qScopeGuard([] { Qt::endPropertyUpdateGroup(); });
    auto merged = what.append ? contacts.value() : std::vector<Contact>();
    QSet<QString> known;
    for (const auto& contact : merged)
        known.insert(contact.id());
    for (auto& contact : found.contacts)
        if (!known.contains(contact.id())) {
            known.insert(contact.id());
            merged.push_back(std::move(contact));
        }
    previewing = false;
    if (query.isEmpty() && (tab == Directory::people || tab == Directory::blocked))
        unfiltered = merged;
    contacts = std::move(merged);
    auto all = what.append ? requests.value() : std::vector<ContactRequest>();
    std::ranges::move(found.requests, std::back_inserter(all));
    requests = std::move(all);
    more = found.more;
    if (!selected.value())
        return;
    const auto shown = displayed();
    const auto again = std::ranges::find(shown, selected.value()->id, &Contact::id);
    selected = again == shown.end() ? std::nullopt : std::optional(again->person);
}

void ContactsStore::searchChanged() {
    if (tab == Directory::search)
        return reset();
    if (!isRequests(tab)) {
        ++current;
        if (!unfiltered)
            unfiltered = contacts.value();
        auto pool = *unfiltered;
        if (const auto term = foldedForSearch(query()); !term.isEmpty()) {
            // Include the results of earlier searches.
            for (const auto& contact : contacts.value())
                if (!contains(*unfiltered, contact.id()))
                    pool.push_back(contact);
            std::erase_if(pool, [&](const Contact& contact) {
                return !foldedForSearch(contact.person.name()).contains(term);
            });
        }
        contacts = std::move(pool);
        previewing = true;
        loading = true;
        more = false;
        error = QString();
    }
    if (selected.value() && !isShown(selected.value()->id)) {
        selected = std::nullopt;
        status = RequestStatus::none;
    }
}

void ContactsStore::reset() {
    ++current;
    completedReloads = requestedReloads;
    unfiltered.reset();
    previewing = false;
    loading = false;
    contacts = std::vector<Contact>();
    requests = std::vector<ContactRequest>();
    selected = std::nullopt;
    error = QString();
    status = RequestStatus::none;
    more = false;
}

Task<> ContactsStore::perform(ContactAction action, Person person) {
    if (pending || !selected.value() || selected.value()->id != person.id)
        co_return;
    pending = true;
    const auto finished = qScopeGuard([this] { pending = false; });
    try {
        co_await (action == ContactAction::add ? add(person) : change(action, person));
        co_return;
    } catch (const std::exception& failure) {
        actionError = describe(failure);
    }
    // The request may have been answered or withdrawn elsewhere.
    if (action == ContactAction::accept || action == ContactAction::decline ||
        action == ContactAction::cancel) {
        co_await load({});
        co_await refreshCount();
    }
}

Task<> ContactsStore::add(const Person& person) {
    const bool isContact = co_await addContact(session, person);
    if (selected.value() && selected.value()->id == person.id)
        status = isContact ? RequestStatus::connected : RequestStatus::sent;
}

Task<> ContactsStore::change(ContactAction action, const Person& person) {
    const auto list = tab.value();
    const auto shown = displayed();
    const auto found = std::ranges::find(shown, person.id, &Contact::id);
    const auto place = found == shown.end() ? 0 : found - shown.begin();
    co_await changeContact(session, action, person, request());
    if (tab == list) {
        if (!isRequests(list) && list != Directory::search) {
            if (unfiltered)
                remove(*unfiltered, person.id);
            auto rest = contacts.value();
            remove(rest, person.id);
            contacts = std::move(rest);
        }
        if (!selected.value() || selected.value()->id == person.id) {
            if (list == Directory::received &&
                (action == ContactAction::accept || action == ContactAction::decline))
                advanceRequest(person.id, place);
            else
                selected = std::nullopt;
            co_await load({});
        }
    }
    co_await refreshCount();
}

void ContactsStore::advanceRequest(const QString& id, qsizetype place) {
    auto rest = contacts.value();
    remove(rest, id);
    contacts = std::move(rest);
    auto open = requests.value();
    std::erase_if(open, [&](const ContactRequest& request) { return request.contact.id() == id; });
    requests = std::move(open);
    const auto shown = displayed();
    if (shown.empty())
        selected = std::nullopt;
    else
        selected = shown[size_t(std::min(place, qsizetype(shown.size()) - 1))].person;
}

#include "moc_ContactsStore.cpp"
