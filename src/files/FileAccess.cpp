#include "FileAccess.h"

#include "APIRequest.h"
#include "Clipboard.h"
#include "Clock.h"
#include "Contact.h"
#include "NetworkError.h"
#include "PendingWork.h"
#include "SharedPromise.h"

#include <QJsonObject>
#include <QScopeGuard>
#include <QSet>

namespace {

/// Returns contacts and other accounts that match, without the user. Contacts come first.
Task<std::vector<Person>> findPeople(Session session, QString words) {
    const SharedTask<std::vector<Person>> accounts(session.read<std::vector<Person>>(
        APIRequest("/users/search", HTTPMethod::get, Parameters{{"q", words}})));
    const auto ended = qScopeGuard([&] { accounts.cancel(); });
    const auto contacts = co_await session.read<ContactPage<Contact>>(
        APIRequest("/contacts/people", HTTPMethod::get,
                   Parameters{{"q", words}, {"blocked", "false"}, {"limit", "50"}, {"offset", "0"}}));
    std::vector<Person> found;
    QSet<QString> known{session.account.id};
    const auto take = [&](const Person& person) {
        if (!known.contains(person.id)) {
            known.insert(person.id);
            found.push_back(person);
        }
    };
    for (const auto& contact : contacts.items)
        take(contact.person);
    for (const auto& person : co_await accounts.value())
        take(person);
    co_return found;
}

} // namespace

void FileAccess::begin() {
    library = files->library;
    const auto present = [this] {
        const auto found = library->find(QUuid(file.value()));
        return found && found->canChangeVisibility ? found : std::nullopt;
    };
    name.setBinding([present] {
        const auto found = present();
        return found ? found->name() : QString();
    });
    isPublic.setBinding([present] {
        const auto found = present();
        return found && found->isPublic;
    });
    link.setBinding([present] {
        const auto found = present();
        return found ? found->link() : QString();
    });
    busy.setBinding([this] { return operation.running || library->loading; });
    isAddress.setBinding([this] { return query.value().trimmed().indexOf('@', 1) > 0; });
    query.onChange(this, &FileAccess::search);
    reload();
}

void FileAccess::perform(std::function<Task<>()> work) {
    if (operation.running)
        return;
    copied = QString();
    operation.begin([this, work] { return change(work); });
}

Task<> FileAccess::change(std::function<Task<>()> change) {
    changing = true;
    const auto ended = qScopeGuard([this] { changing = false; });
    std::exception_ptr failure;
    try {
        co_await change();
        co_return;
    } catch (const std::exception&) {
        failure = std::current_exception();
    }
    try {
        co_await load();
    } catch (const std::exception&) {
    }
    std::rethrow_exception(failure);
}

void FileAccess::reload() {
    copied = QString();
    operation.begin([this] { return load(); });
}

Task<> FileAccess::load() {
    const auto found = library->find(QUuid(file.value()));
    if (name.value().isEmpty() || !found)
        throw NetworkError(NetworkError::Kind::unavailable);
    linkChecked = false;
    loaded = false;
    co_await library->session.get<PendingWork>().changesEnded();
    co_await library->refreshLinkAccess(found->id);
    linkChecked = true;
    invited = co_await library->session.read<std::vector<FileInvitation>>(
        APIRequest(found->path() + "/invitations", HTTPMethod::get));
    loaded = true;
    update();
}

void FileAccess::setPublic(bool isPublic) {
    // The change continues if this page closes, so that the list shows it, too.
    perform([library = library, isPublic, id = QUuid(file.value())] {
        return library->session.get<PendingWork>().finish(
            [=] { return library->setLinkAccess(isPublic, id); });
    });
}

void FileAccess::invite(const QString& person) {
    perform([this, person] { return add({{"user_id", person}}); });
}

void FileAccess::inviteAddress() {
    perform([this, address = query.value().trimmed()] { return add({{"email", address}}); });
}

bool FileAccess::inviteEntered() {
    if (isAddress)
        inviteAddress();
    else if (matches.count > 0 && !matches.at(0).invited)
        invite(matches.at(0).person);
    return !query.value().trimmed().isEmpty();
}

Task<> FileAccess::add(QJsonObject recipient) {
    const auto found = library->find(QUuid(file.value()));
    if (!loaded || !found)
        throw NetworkError(NetworkError::Kind::unavailable);
    const auto invitation = co_await library->session.read<FileInvitation>(
        APIRequest(found->path() + "/invitations", HTTPMethod::post).json(recipient));
    std::erase_if(invited, [&](const auto& known) { return known.id == invitation.id; });
    invited.insert(invited.begin(), invitation);
    query = QString();
    update();
}

void FileAccess::remove(const QString& invitation) {
    perform([this, id = QUuid(invitation)] { return withdrawInvitation(id); });
}

Task<> FileAccess::withdrawInvitation(QUuid invitation) {
    const auto found = library->find(QUuid(file.value()));
    if (!loaded || !found)
        throw NetworkError(NetworkError::Kind::unavailable);
    co_await library->session.perform(APIRequest(
        found->path() + "/invitations/" + invitation.toString(QUuid::WithoutBraces), HTTPMethod::delete_));
    co_await load();
}

void FileAccess::copy(const QString& address) {
    Clipboard().copy(address);
    copied = address;
}

/// Searches for people after a pause in typing.
void FileAccess::search() {
    const auto words = query.value().trimmed();
    if (words == searched)
        return;
    searched = words;
    searching.reset();
    people.clear();
    searchFailed = false;
    update();
    if (!words.isEmpty() && !isAddress)
        searching = scope.start(find(words.startsWith('@') ? words.sliced(1) : words));
}

Task<> FileAccess::find(QString words) {
    if (words.isEmpty())
        co_return;
    co_await sleepFor(std::chrono::milliseconds(250));
    try {
        people = co_await findPeople(library->session, words);
        update();
    } catch (const std::exception&) {
        searchFailed = true;
    }
}

void FileAccess::update() {
    std::vector<Invited> list;
    for (const auto& one : invited)
        list.push_back({.invitation = one.id.toString(QUuid::WithoutBraces),
                        .name = one.name(),
                        .accepted = one.accepted,
                        .link = one.accepted ? QString() : one.link(QUuid(file.value()))});
    invitations.set(std::move(list));
    std::vector<Match> found;
    for (const auto& person : people) {
        const bool isInvited =
            std::ranges::any_of(invited, [&](const FileInvitation& one) { return one.userId == person.id; });
        found.push_back({.person = person.id,
                         .name = person.name(),
                         .username = person.username.value_or(QString()),
                         .invited = isInvited});
    }
    matches.set(std::move(found));
}

#include "moc_FileAccess.cpp"
