#include "ContactsListViewModel.h"

#include "DateText.h"
#include "Dates.h"

#include <algorithm>

void ContactsListViewModel::bind() {
    tab.setBinding([this] { return directory->tab.value(); });
    search.setBinding([this] { return directory->search.value(); });
    selectedRow.setBinding([this] {
        const auto& person = directory->selected.value();
        return person ? int(shown.value().indexOf(person->id)) : -1;
    });
    query.setBinding([this] { return directory->query(); });
    isPeople.setBinding([this] { return directory->tab == Directory::people; });
    offersVyns.setBinding([this] {
        return isPeople && directory->query().isEmpty() && directory->session.currentProfile().userType != 1;
    });
    waitingRequests.setBinding(
        [this] { return directory->tab == Directory::received ? 0 : directory->requestCount.value(); });
    offersEverybody.setBinding([this] { return isPeople && !directory->query().isEmpty(); });
    starting.setBinding([this] { return directory->loading && directory->contacts.value().empty(); });
    emptyTitle.setBinding([this] {
        const bool isSearched = !directory->query().isEmpty();
        if (starting || !shown.value().isEmpty() || directory->more || !directory->error.value().isEmpty())
            return QString();
        switch (directory->tab) {
        case Directory::people:
            return isSearched ? tr("No matches") : tr("No contacts yet");
        case Directory::received:
            return isSearched ? tr("No matches") : tr("No new requests");
        case Directory::sent:
            return isSearched ? tr("No matches") : tr("No pending requests");
        case Directory::blocked:
            return tr("No blocked contacts");
        case Directory::search:
            return isSearched ? tr("No matches") : QString();
        }
        return QString();
    });
}

void ContactsListViewModel::begin() {
    bind();
    lastTab = directory->tab;
    tab.onChange(this, &ContactsListViewModel::tabChanged);
    search.onChange(this, [this] {
        directory->searchChanged();
        load();
    });
    update();
    load();
    // The view can't receive the signal yet, because it is still being created.
    if (tab == Directory::search)
        QMetaObject::invokeMethod(this, &ContactsListViewModel::searching, Qt::QueuedConnection);
}

void ContactsListViewModel::tabChanged() {
    const auto from = std::exchange(lastTab, tab.value());
    if (from != Directory::people || tab != Directory::search)
        directory->search = QString();
    directory->reset();
    load();
    if (tab == Directory::search)
        Q_EMIT searching();
}

/// The tasks start from the event loop, when the list has already been reset.
void ContactsListViewModel::load() {
    if (isPeople)
        refreshing.run(tab, [store = directory.value()] { return store->refreshPreferences(); });
    else
        refreshing.stop();
    loading.run({tab, directory->serverQuery()}, [store = directory.value()] { return store->load({}); });
}

void ContactsListViewModel::update() {
    std::vector<DirectoryRow> next;
    sources.observe([&] {
        for (const auto& contact : directory->displayed())
            next.push_back(rowOf(contact));
    });
    QStringList ids;
    for (const auto& row : next)
        ids.append(row.id);
    rows.set(std::move(next));
    shown = ids;
}

DirectoryRow ContactsListViewModel::rowOf(const Contact& contact) const {
    const auto& person = contact.person;
    const auto& preferences = directory->preferences.value();
    const auto known = preferences.find(person.id);
    DirectoryRow row{.id = person.id,
                     .name = person.name(),
                     .picture = person.avatarUrl.value_or(QString()),
                     .showsVynBadge = person.showsVynBadge(),
                     .starred = known != preferences.end() && known->second.starred,
                     .subject = ProfileSubject::of(person, directory->tab == Directory::blocked)};
    const auto& requests = directory->requests.value();
    const auto request = std::ranges::find(
        requests, person.id, [](const ContactRequest& request) { return request.contact.id(); });
    if (request != requests.end()) {
        row.detail = request->summary();
        if (const auto date = dateFromIso(request->occurredAt.value_or(QString())))
            row.date = dateText(*date, "MMMd");
    } else if (person.username && (!contact.vyn || directory->tab == Directory::search)) {
        row.detail = '@' + *person.username;
    } else if (contact.vyn) {
        row.detail = contact.vyn->name();
    }
    return row;
}

void ContactsListViewModel::choose(int row) {
    Q_EMIT chosen();
    if (row < 0 || row >= rows.rowCount())
        return;
    directory->selected = rows.at(row).subject.known;
    directory->status = ContactsStore::RequestStatus::none;
}

void ContactsListViewModel::step(int offset) {
    if (rows.rowCount() > 0)
        choose(std::clamp(selectedRow + offset, 0, rows.rowCount() - 1));
}

#include "moc_ContactsListViewModel.cpp"
