#include "ContactViewModel.h"

#include "APIRequest.h"
#include "ChatEvents.h"
#include "DateText.h"
#include "Dates.h"

#include <algorithm>

namespace {

QString textOf(const std::optional<QString>& value) {
    return value.value_or(QString());
}

} // namespace

void ContactViewModel::begin() {
    bindProfile();
    bindActions();
    follow();
    change = directory->selected.addNotifier([this] { follow(); });
    connect(&directory->session.get<ChatEvents>(), &ChatEvents::received, this, &ContactViewModel::receive);
}

void ContactViewModel::follow() {
    const auto& chosen = directory->selected.value();
    // This page is deleted when another person is selected.
    if (!chosen || (!person.value().id.isEmpty() && chosen->id != person.value().id) ||
        *chosen == person.value())
        return;
    person = *chosen;
    if (directory->tab != Directory::blocked)
        look();
}

/// The relationship may have changed. For example, the person may have accepted the user's request.
void ContactViewModel::receive(const ChatEvent& event) {
    const bool isAbout = event.type.startsWith(u"contact.") && event.user == person.value().id;
    if (directory->tab == Directory::search && (isAbout || event.type == u"connected"))
        look();
}

void ContactViewModel::bindProfile() {
    const auto known = [this]() -> const Person& {
        return details.value() ? *details.value() : person.value();
    };
    const auto tab = [this] { return directory->tab.value(); };
    subject.setBinding([known, tab] { return ProfileSubject::of(known(), tab() == Directory::blocked); });
    const auto newest = [this](std::optional<QString> Person::* field) {
        const auto& loaded = details.value();
        return textOf(loaded && (*loaded).*field ? (*loaded).*field : person.value().*field);
    };
    // The list of contacts contains the nicknames that the user has chosen, but `details` doesn't.
    name.setBinding([this, tab] {
        const auto& loaded = details.value();
        const bool isNamed = tab() == Directory::people && !textOf(person.value().displayName).isEmpty();
        const bool isNewer = !isNamed && loaded && !textOf(loaded->displayName).isEmpty();
        return isNewer ? loaded->name() : person.value().name();
    });
    url.setBinding([newest] { return newest(&Person::avatarUrl); });
    username.setBinding([newest] { return newest(&Person::username); });
    showsVynBadge.setBinding([known] { return known().showsVynBadge(); });
    presenceID.setBinding([known, tab] {
        const auto& relationship = known().relationship;
        const bool isBlocked =
            tab() == Directory::blocked || (relationship && relationship->status == u"blocked");
        return isBlocked ? QString() : known().id;
    });
    creator.setBinding(
        [this, tab] { return tab() == Directory::blocked ? QString() : textOf(creatorName()); });
    bio.setBinding([newest] { return newest(&Person::bio); });
    request.setBinding([this] {
        const auto waiting = directory->request();
        return waiting ? waiting->summary() : QString();
    });
    requestDate.setBinding([this] {
        const auto waiting = directory->request();
        const auto date = waiting ? dateFromIso(textOf(waiting->occurredAt)) : std::nullopt;
        return date ? dateText(*date, "yMMMdjmm") : QString();
    });
}

std::optional<QString> ContactViewModel::creatorName() const {
    const auto& loaded = details.value();
    if (loaded && loaded->creatorDisplayName)
        return loaded->creatorDisplayName;
    if (person.value().creatorDisplayName)
        return person.value().creatorDisplayName;
    const auto& contacts = directory->contacts.value();
    const auto contact = std::ranges::find(contacts, person.value().id, &Contact::id);
    return contact == contacts.end() || !contact->creator ? std::nullopt
                                                          : std::optional(contact->creator->name());
}

void ContactViewModel::bindActions() {
    const auto is = [this](Standing standing) { return this->standing() == standing; };
    isContact.setBinding([this] { return directory->tab == Directory::people; });
    hasPermissions.setBinding([this] {
        return directory->preferenceError || directory->preferences.value().contains(person.value().id);
    });
    canMessage.setBinding([this, is] { return isContact || is(Standing::connected); });
    buttons.setBinding([this] {
        QVariantList buttons;
        for (const auto action : offered())
            buttons.append(
                QVariantMap{{"title", titleOf(action)},
                            {"action", int(action)},
                            {"main", action == ContactAction::accept || action == ContactAction::add}});
        return buttons;
    });
    hasAsked.setBinding([is] { return is(Standing::hasAsked); });
    isDone.setBinding([is] { return is(Standing::added); });
    note.setBinding([this] {
        switch (standing()) {
        case Standing::added:
        case Standing::asked:
            return tr("Request sent");
        case Standing::gone:
            return tr("Not available");
        default:
            return QString();
        }
    });
    looking.setBinding([this, is] { return directory->tab == Directory::search && is(Standing::unknown); });
    canRetry.setBinding([is] { return is(Standing::unreachable); });
}

ContactViewModel::Standing ContactViewModel::standing() const {
    if (directory->tab != Directory::search)
        return Standing::unknown;
    // The result of the user's last action is newer than `details`.
    if (directory->status == ContactsStore::RequestStatus::connected)
        return Standing::connected;
    if (directory->status == ContactsStore::RequestStatus::sent)
        return Standing::added;
    if (lookupFailed)
        return Standing::unreachable;
    const auto& loaded = details.value();
    if (!loaded)
        return Standing::unknown;
    static const std::map<QString, Standing> standings{{"connected", Standing::connected},
                                                       {"request_pending", Standing::asked},
                                                       {"incoming_request", Standing::hasAsked},
                                                       {"blocked", Standing::blocked},
                                                       {"not_available", Standing::gone}};
    const auto found = standings.find(loaded->relationship ? loaded->relationship->status : QString());
    return found == standings.end() ? Standing::stranger : found->second;
}

std::vector<ContactAction> ContactViewModel::offered() const {
    switch (directory->tab) {
    case Directory::people:
        return {};
    case Directory::received:
        return {ContactAction::accept, ContactAction::decline, ContactAction::block};
    case Directory::sent: {
        // Introductions can't be cancelled, because the user hasn't sent them.
        const auto sent = directory->request();
        return sent && sent->isIntroduction() ? std::vector<ContactAction>()
                                              : std::vector{ContactAction::cancel};
    }
    case Directory::blocked:
        return {ContactAction::unblock};
    case Directory::search:
        break;
    }
    if (standing() == Standing::stranger)
        return {ContactAction::add};
    return standing() == Standing::blocked ? std::vector{ContactAction::unblock}
                                           : std::vector<ContactAction>();
}

void ContactViewModel::press(int action) {
    const auto name = person.value().name();
    switch (ContactAction(action)) {
    case ContactAction::remove:
        return asking(action, titleOf(ContactAction::remove), tr("Remove %1 from Contacts?").arg(name));
    case ContactAction::block:
        return asking(action, titleOf(ContactAction::block), tr("Block %1?").arg(name));
    default:
        perform(action);
    }
}

void ContactViewModel::openNotes() {
    editor = makeSharedDeletedLater<PrivateContactEditor>(directory->session, person.value().id);
    notes = editor.get();
    editor->startLoading();
}

void ContactViewModel::rename() {
    details = std::nullopt;
    directory->invalidateNames();
    directory->startLoading({});
}

void ContactViewModel::look() {
    lookup.reset();
    lookupFailed = false;
    lookup = scope.start(fetch());
}

Task<> ContactViewModel::fetch() {
    const auto id = person.value().id;
    const auto session = directory->session;
    std::optional<Person> found;
    try {
        found = co_await session.read<Person>(APIRequest("/users/" + pathSegment(id), HTTPMethod::get));
    } catch (const std::exception&) {
        // Handled below, like a response about another person.
    }
    lookupFailed = !found || found->id != id;
    if (lookupFailed)
        co_return;
    details = found;
    // The person may have answered the request that the user has just sent.
    const auto& relationship = found->relationship;
    if (directory->status == ContactsStore::RequestStatus::sent &&
        (!relationship || relationship->status != u"request_pending"))
        directory->status = ContactsStore::RequestStatus::none;
}

#include "moc_ContactViewModel.cpp"
