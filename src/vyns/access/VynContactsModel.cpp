#include "VynContactsModel.h"

#include "ChatEvents.h"
#include "FoldedText.h"
#include "PartRegistry.h"
#include "PendingWork.h"
#include "SharedPromise.h"
#include "ShownName.h"

#include <QScopeGuard>
#include <algorithm>

VynContactsModel::VynContactsModel() {
    tab.onChange(this, [this] {
        query = QString();
        message = QString();
    });
}

void VynContactsModel::begin() {
    access = std::static_pointer_cast<VynContacts>(contacts->shared_from_this());
    requests = makeSharedDeletedLater<VynRequestList>(access->session, access->vyn.profile.id);
    requests->open(this);
    access->open(this);
    titles.setBinding([this] {
        const auto count = requests->loaded ? requests->requests.value().items.size() : 0;
        return QStringList{tr("Contacts"), count == 0 ? tr("Requests") : tr("Requests (%1)").arg(count),
                           tr("Add"), tr("Blocked")};
    });
    loadingAccess.setBinding([this]() -> VynAccess* {
        if (!access->loaded)
            return access.get();
        return (tab == Requests || tab == Add) && !requests->loaded ? requests.get() : nullptr;
    });
    busy.setBinding([this] { return access->busy.value(); });
    connect(&access->session.get<ChatEvents>(), &ChatEvents::received, this,
            [this](const ChatEvent& event) { receive(event); });
    update();
}

void VynContactsModel::receive(const ChatEvent& event) {
    if (event.type != u"connected" && !event.type.startsWith(u"contact."))
        return;
    for (VynAccess* const list :
         {static_cast<VynAccess*>(access.get()), static_cast<VynAccess*>(requests.get())}) {
        list->expectChange();
        // After an action, everything is reloaded anyway.
        if (!working)
            list->catchUp();
    }
}

// The lists

void VynContactsModel::update() {
    const auto before = std::exchange(shown, {tab, query});
    // Only follow the values here. Reading a followed value is slow, and the lists read them for each
    // contact.
    changes.observe([this] {
        loadingAccess.value();
        tab.value();
        query.value();
        access->contacts.value();
        requests->requests.value();
    });
    auto list = loadingAccess ? List() : tab == Requests ? listRequests() : listContacts();
    searchable = list.searchable;
    // Clear the rows, so that a different list starts at its top. This is also faster than removing many rows
    // one by one.
    if (shown != before)
        rows.set({});
    rows.set(std::move(list.rows));
}

VynContactsModel::List VynContactsModel::listRequests() const {
    List list;
    const auto& known = requests->requests.value();
    for (const auto& request : known.items) {
        const auto& peer = request.peer(known.vyn);
        list.rows.push_back(
            {.entry = request.id(),
             .name = nameOf(request),
             .picture = peer && isAvailable(request) ? peer->avatarUrl.value_or(QString()) : "",
             .identity = identityOf(request),
             .way = known.isReceived(request) ? tr("Received") : tr("Sent"),
             .isOpenable = true});
    }
    return list;
}

VynContactsModel::List VynContactsModel::listContacts() const {
    const auto term = foldedForSearch(query);
    List list;
    for (const auto& contact : access->contacts.value()) {
        if (!isListed(contact))
            continue;
        list.searchable = true;
        const bool isAvailable = contact.peer.isAvailable();
        if (contact.searched.contains(term))
            list.rows.push_back({.entry = contact.id(),
                                 .name = contact.name(),
                                 .picture = isAvailable ? contact.peer.avatarUrl.value_or(QString()) : "",
                                 .identity = contact.handle(),
                                 .isOpenable = isAvailable || contact.blocked});
    }
    return list;
}

bool VynContactsModel::isListed(const VynContact& contact) const {
    switch (tab) {
    case Add:
        return requests->requests.value().canInvite(contact);
    case Blocked:
        return contact.blocked;
    default:
        return contact.connected && !contact.blocked;
    }
}

void VynContactsModel::open(const QString& entry) {
    message = QString();
    selected = entry;
}

// Requests, supplemented by what is known about the contacts

std::optional<VynRequest> VynContactsModel::request(const QString& id) const {
    const auto& known = requests->requests.value().items;
    const auto found = std::ranges::find(known, id, &VynRequest::requestId);
    return tab != Requests || !requests->loaded || found == known.end() ? std::nullopt
                                                                        : std::optional(*found);
}

std::optional<VynContact> VynContactsModel::contactOf(const VynRequest& request) const {
    return access->find(request.peerID(access->vyn.profile.id));
}

bool VynContactsModel::isAvailable(const VynRequest& request) const {
    const auto contact = contactOf(request);
    return request.available(access->vyn.profile.id) &&
           (!contact || (contact->peer.isAvailable() && !contact->blocked));
}

QString VynContactsModel::nameOf(const VynRequest& request) const {
    if (!isAvailable(request))
        return tr("Unavailable");
    if (const auto contact = contactOf(request))
        return contact->name();
    const auto& vyn = access->vyn.profile.id;
    const auto& peer = request.peer(vyn);
    for (const auto& name : {peer ? peer->displayName : std::nullopt, peer ? peer->username : std::nullopt,
                             request.peerName(vyn)})
        if (name)
            return shownName(*name);
    return tr("Unknown");
}

QString VynContactsModel::identityOf(const VynRequest& request) const {
    if (!isAvailable(request))
        return {};
    const auto contact = contactOf(request);
    return request.identity(access->vyn.profile.id, contact ? std::optional(contact->peer) : std::nullopt);
}

// Actions

void VynContactsModel::perform(Work work) {
    if (working || access->busy || requests->busy)
        return;
    working = true;
    scope.start(run(std::move(work)));
}

Task<> VynContactsModel::run(Work work) {
    const auto ended = qScopeGuard([this] {
        selected = QString();
        working = false;
    });
    try {
        co_await access->session.get<PendingWork>().finish(std::move(work));
    } catch (const std::exception&) {
        message = tr("Couldn’t confirm the change. Check the current status.");
    }
    // Reload the contacts and the requests in parallel.
    const SharedPromise<std::monostate> read;
    scope.start([this, read]() -> Task<> {
        co_await access->refresh();
        read.resolve({});
    });
    co_await requests->refresh();
    co_await read;
}

#include "moc_VynContactsModel.cpp"
