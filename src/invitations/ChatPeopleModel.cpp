#include "ChatPeopleModel.h"

#include "ChatChanges.h"
#include "ChatInvitation.h"
#include "Inbox.h"
#include "LostReply.h"
#include "ManagedVyn.h"
#include "Membership.h"
#include "NetworkError.h"
#include "NewChats.h"
#include "SentInvitations.h"

#include <algorithm>

namespace {

struct Admission {
    int added;
    int invited;
};
BOOST_DESCRIBE_STRUCT(Admission, (), (added, invited))

Person personOf(const ManagedVyn& vyn) {
    const auto& profile = vyn.profile;
    return {.id = profile.id,
            .displayName = profile.displayName,
            .username = profile.username,
            .avatarUrl = profile.avatarUrl,
            .kind = "agent",
            .userType = profile.userType,
            .bio = profile.bio};
}

/// Returns how many of these people are invited to the group. Returns nothing if one of them is neither
/// invited nor a member.
Task<std::optional<int>> invitedAmong(Conversation& conversation, QStringList people) {
    const auto group = co_await conversation.membership.fetch();
    const auto sent =
        co_await conversation.session.read<ChatInvitationPage>(ChatInvitation::list(conversation.id()));
    int count = 0;
    for (const auto& person : people) {
        const bool isInvited = std::ranges::any_of(sent.items, [&](const ChatInvitation& invitation) {
            return invitation.status == u"pending" && invitation.invitee.id == person;
        });
        if (!isInvited && !group.member(person))
            co_return std::nullopt;
        count += isInvited;
    }
    co_return count;
}

QStringList idsOf(const std::vector<Person>& people) {
    QStringList ids;
    for (const auto& person : people)
        ids += person.id;
    return ids;
}

} // namespace

void ChatPeopleModel::begin() {
    contacts = makeSharedDeletedLater<ContactsStore>(store->session);
    separate = existing.value() && existing->isDirect();
    loadingContacts.setBinding([this] { return contacts->loading.value(); });
    loading.setBinding([this] { return loadingContacts || loadingVyns.running; });
    more.setBinding([this] { return contacts->more.value(); });
    contactsError.setBinding([this] { return contacts->error.value(); });
    search.onChange(this, [this] {
        contacts->search = search.value();
        contacts->searchChanged();
        contacts->startLoading({});
    });
    // The error was about the pending request, which no longer exists.
    creation().pending.onChange(this, [this] {
        if (!creation().pending.value() && !confirming.running)
            confirming.error = QString();
    });
    // Deselect people who have joined the group in the meantime, even if they leave it again.
    if (existing.value())
        existing->membership.details.onChange(this, [this] {
            auto rest = selected.value();
            std::erase_if(rest,
                          [known = members()](const Person& person) { return known.contains(person.id); });
            selected = std::move(rest);
        });
    contacts->startLoading({});
    loadVyns();
    update();
}

// The lists

QSet<QString> ChatPeopleModel::members() const {
    QSet<QString> ids{store->session.account.id};
    if (!existing.value())
        return ids;
    const auto& details = existing->membership.details.value();
    if (!details || !details->members) {
        const auto known = existing->chat.value().memberIds.value_or(QStringList());
        return ids + QSet<QString>(known.begin(), known.end());
    }
    for (const auto& member : *details->members)
        ids.insert(member.userId);
    return ids;
}

ChatParticipants ChatPeopleModel::participants() const {
    std::vector<Person> known;
    for (const auto& contact : contacts->displayed())
        known.push_back(contact.person);
    return ChatParticipants({.vyns = vyns,
                             .contacts = std::move(known),
                             .selected = selected,
                             .excluded = members(),
                             .query = contacts->query(),
                             .adding = existing.value() != nullptr});
}

ChatPerson ChatPeopleModel::row(const Person& person, const ChatParticipants& among) const {
    const bool available = among.canSelect(person);
    return {{.key = person.id,
             .name = person.name(),
             .picture = person.avatarUrl.value_or(QString()),
             .showsVynBadge = person.showsVynBadge(),
             .checked = std::ranges::find(among.selected, person.id, &Person::id) != among.selected.end(),
             .available = available,
             .reason = available ? QString() : tr("Only the creator can add a Vyn to a group.")},
            ProfileSubject::of(person)};
}

void ChatPeopleModel::update() {
    std::vector<ChatPerson> listed, taken;
    sources.observe([&] {
        const auto among = participants();
        // Wait for the agents before showing the contacts. Otherwise, the contacts would move away from under
        // the mouse when the agents appear above them.
        const bool waits = loadingVyns.running && people.rowCount() == 0;
        const auto list = [&](const std::vector<Person>& persons, const QString& section) {
            for (const auto& person : persons) {
                listed.push_back(row(person, among));
                listed.back().section = section;
            }
        };
        if (!waits) {
            list(among.owned, tr("Your Vyns"));
            list(among.others, tr("Contacts"));
        }
        for (const auto& person : among.selected)
            taken.push_back(row(person, among));
        makesGroup = existing.value() ? separate : among.selected.size() > 1;
        ready = among.canSubmit() && !(makesGroup && creation().pending.value());
    });
    people.set(std::move(listed));
    chosen.set(std::move(taken));
}

void ChatPeopleModel::toggle(const QString& id) {
    if (remove(id))
        return;
    const auto among = participants();
    const auto known = people.indexOf(id);
    const auto person = known < 0 ? std::nullopt : people.at(known).subject.known;
    if (!person || !among.canSelect(*person))
        return;
    auto next = selected.value();
    next.push_back(*person);
    selected = std::move(next);
}

bool ChatPeopleModel::remove(const QString& id) {
    confirming.error = QString();
    auto next = selected.value();
    if (std::erase_if(next, [&](const Person& person) { return person.id == id; }) == 0)
        return false;
    selected = std::move(next);
    return true;
}

void ChatPeopleModel::chooseFirst() {
    for (int row = 0; row < people.rowCount(); ++row)
        if (const auto person = people.at(row); person.available && !person.checked)
            return toggle(person.key);
}

void ChatPeopleModel::loadVyns() {
    loadingVyns.begin([this] { return fetchVyns(); });
}

Task<> ChatPeopleModel::fetchVyns() {
    // If an agent is signed in, it has no agents of its own.
    if (store->session.currentProfile().userType == 1)
        co_return;
    std::vector<Person> own;
    for (const auto& vyn : co_await ManagedVyn::load(store->session))
        own.push_back(personOf(vyn));
    vyns = std::move(own);
}

// Creating the chat, or adding people

void ChatPeopleModel::confirm() {
    const auto among = participants();
    if (!among.canSubmit() || (makesGroup && creation().pending.value()))
        return;
    const auto taken = among.selected;
    if (existing.value() && !separate)
        finish([this, taken] { return add(idsOf(taken)); });
    else if (!existing.value() && taken.size() == 1)
        finish([this, taken] { return openChat(taken.front()); });
    else
        finish([this, taken]() -> Task<> { co_await creation().create(request(taken), false); });
}

void ChatPeopleModel::retry() {
    const auto known = creation().pending.value();
    if (known && known->request)
        finish([this, request = *known->request] { return creation().create(request, true); });
}

void ChatPeopleModel::finish(std::function<Task<>()> work) {
    confirming.begin([this, work = std::move(work)]() -> Task<> {
        co_await work();
        Q_EMIT finished();
    });
}

Task<> ChatPeopleModel::openChat(Person person) {
    const auto chat = co_await store->session.get<NewChats>().directChat(person);
    store->select(chat);
}

/// Adds people to the group, even if the sheet closes in the meantime.
Task<> ChatPeopleModel::add(QStringList people) {
    co_await existing->get<ChatChanges>().finish([&conversation = *existing.value(), &inbox = store->inbox,
                                                  people]() -> Task<> {
        const auto request =
            APIRequest("/conversations/" + pathSegment(conversation.id()) + "/members", HTTPMethod::post)
                .json({{"user_ids", QJsonArray::fromStringList(people)}});
        int invited = 0;
        co_await changeAndVerify(
            [&]() -> Task<> { invited = (co_await conversation.session.read<Admission>(request)).invited; },
            [&]() -> Task<bool> {
                const auto found = co_await invitedAmong(conversation, people);
                invited = found.value_or(0);
                co_return found.has_value();
            });
        if (invited > 0)
            conversation.get<SentInvitations>().count = invited;
        co_await conversation.membership.loadDetails(false);
        co_await inbox.load({});
    });
}

GroupCreation::Request ChatPeopleModel::request(const std::vector<Person>& people) const {
    auto others = members();
    others.remove(store->session.account.id);
    if (existing.value() && others.size() != 1)
        throw NetworkError(NetworkError::Kind::unavailable);
    QStringList names;
    if (existing.value())
        names += existing->chat.value().name();
    for (const auto& person : people)
        names += person.name();
    return {.id = QUuid::createUuid(),
            .members = QStringList(others.begin(), others.end()) + idsOf(people),
            .title = name.value().trimmed(),
            .names = names};
}

#include "moc_ChatPeopleModel.cpp"
