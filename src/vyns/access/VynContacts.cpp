#include "VynContacts.h"

#include "APIRequest.h"
#include "NetworkError.h"
#include "PendingWork.h"

#include <algorithm>

std::optional<VynContact> VynContacts::find(const QString& id) const {
    const auto& known = contacts.value();
    const auto found = std::ranges::find(known, id, &VynContact::id);
    return !loaded || found == known.end() ? std::nullopt : std::optional(*found);
}

Task<VynAccess::Show> VynContacts::load() {
    co_await session.get<PendingWork>().changesEnded();
    co_return [this, response = co_await VynContact::load(vyn, session)] { contacts = response; };
}

void VynContacts::changeSetting(const QString& contact, ContactSetting setting, bool on) {
    change([this, contact, edit = ContactEdit(setting, on)] { return apply(edit, contact); });
}

Task<VynAccess::Show> VynContacts::apply(ContactEdit edit, QString id) {
    auto next = contacts.value();
    const auto contact = std::ranges::find(next, id, &VynContact::id);
    if (contact == next.end() || !contact->canEdit)
        throw NetworkError(NetworkError::Kind::unavailable);
    contact->preferences = co_await session.read<ContactPreferences>(edit.request(vyn.profile.id, id));
    if (edit.changes(contact->preferences))
        throw NetworkError(NetworkError::Kind::invalidResponse);
    co_return [this, next] { contacts = next; };
}

#include "moc_VynContacts.cpp"
