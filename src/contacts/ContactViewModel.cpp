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
    directory->selected.onChange(this, &ContactViewModel::follow);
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
        loadPerson();
}

/// The relationship may have changed. For example, the person may have accepted the user's request.
void ContactViewModel::receive(const ChatEvent& event) {
    const bool isAbout = event.type.startsWith(u"contact.") && event.user == person.value().id;
    if (directory->tab == Directory::search && (isAbout || event.type == u"connected"))
        loadPerson();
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
    const auto is = [this](RelationshipStatus standing) { return this->relationshipStatus() == standing; };
    isContact.setBinding([this] { return directory->tab == Directory::people; });
    hasPermissions.setBinding([this] {
        return directory->preferenceError || directory->preferences.value().contains(person.value().id);
    });
    canMessage.setBinding([this, is] { return isContact || is(RelationshipStatus::connected); });
    buttons.setBinding([this] {
        QVariantList buttons;
        for (const auto action : offered())
            buttons.append(
                QVariantMap{{"title", titleOf(action)},
                            {"action", int(action)},
                            {"main", action == ContactAction::accept || action == ContactAction::add}});
        return buttons;
    });
    hasAsked.setBinding([is] { return is(RelationshipStatus::hasAsked); });
    isDone.setBinding([is] { return is(RelationshipStatus::added); });
    note.setBinding([this] {
        switch (relationshipStatus()) {
        case RelationshipStatus::added:
        case RelationshipStatus::asked:
            return tr("Request sent");
        case RelationshipStatus::gone:
            return tr("Not available");
        default:
            return QString();
        }
    });
    looking.setBinding(
        [this, is] { return directory->tab == Directory::search && is(RelationshipStatus::unknown); });
    canRetry.setBinding([is] { return is(RelationshipStatus::unreachable); });
}

ContactViewModel::RelationshipStatus ContactViewModel::relationshipStatus() const {
    if (directory->tab != Directory::search)
        return RelationshipStatus::unknown;
    // The result of the user's last action is newer than `details`.
    if (directory->status == ContactsStore::RequestStatus::connected)
        return RelationshipStatus::connected;
    if (directory->status == ContactsStore::RequestStatus::sent)
        return RelationshipStatus::added;
    if (lookupFailed)
        return RelationshipStatus::unreachable;
    const auto& loaded = details.value();
    if (!loaded)
        return RelationshipStatus::unknown;
    static const std::map<QString, RelationshipStatus> standings{
        {"connected", RelationshipStatus::connected},
        {"request_pending", RelationshipStatus::asked},
        {"incoming_request", RelationshipStatus::hasAsked},
        {"blocked", RelationshipStatus::blocked},
        {"not_available", RelationshipStatus::gone}};
    const auto found = standings.find(loaded->relationship ? loaded->relationship->status : QString());
    return found == standings.end() ? RelationshipStatus::stranger : found->second;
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
    if (relationshipStatus() == RelationshipStatus::stranger)
        return {ContactAction::add};
    return relationshipStatus() == RelationshipStatus::blocked ? std::vector{ContactAction::unblock}
                                                               : std::vector<ContactAction>();
}

void ContactViewModel::press(int action) {
    const auto name = person.value().name();
    switch (ContactAction(action)) {
    case ContactAction::remove:
        return confirmationRequested(action, titleOf(ContactAction::remove),
                                     tr("Remove %1 from Contacts?").arg(name));
    case ContactAction::block:
        return confirmationRequested(action, titleOf(ContactAction::block), tr("Block %1?").arg(name));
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

void ContactViewModel::loadPerson() {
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
