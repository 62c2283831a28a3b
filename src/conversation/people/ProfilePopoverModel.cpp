#include "ProfilePopoverModel.h"

#include "APIRequest.h"
#include "ChatDetails.h"
#include "ChatWindows.h"
#include "NewChats.h"

ProfilePopoverModel::ProfilePopoverModel() {
    const auto derive = [this]<class T>(ObservedValue<T>& property, auto value) {
        property.setBinding([this, value]() -> T { return store.value() ? value() : T(); });
    };
    const auto text = [](const std::optional<QString>& value) { return value.value_or(QString()); };
    const auto account = [this] { return store->session.account.id; };

    // If the response lacks a value, the one that was known before is still used.
    const auto newest = [this, text](std::optional<QString> Person::* field) {
        const auto& loaded = details.value();
        const auto known = base();
        return loaded && (*loaded).*field ? text((*loaded).*field)
               : known                    ? text((*known).*field)
                                          : QString();
    };
    derive(name, [this, text] {
        const auto& loaded = details.value();
        const auto known = base();
        const bool isNewer = loaded && (!known || !text(loaded->displayName).isEmpty());
        return isNewer ? loaded->name() : known ? known->name() : subject.value().name();
    });
    derive(url, [this, text, newest] {
        return profile() ? newest(&Person::avatarUrl) : text(chat.value().avatarUrl);
    });
    derive(username, [newest] { return newest(&Person::username); });
    derive(agent, [this] { return profile() ? profile()->showsVynBadge() : chat.value().showsVynBadge(); });
    derive(group, [this] { return chat.value().type == u"group"; });
    derive(chat, [this] { return subject.value().chat; });
    const auto unblocked = [this] {
        const auto known = profile();
        const bool isBlocked = known && known->relationship && known->relationship->status == u"blocked";
        return !subject.value().blocked() && !isBlocked;
    };
    derive(presenceID, [this, unblocked] {
        const auto known = profile();
        return known && unblocked() ? known->id : QString();
    });
    derive(creator,
           [newest, unblocked] { return unblocked() ? newest(&Person::creatorDisplayName) : QString(); });
    derive(bio, [newest, unblocked] { return unblocked() ? newest(&Person::bio) : QString(); });
    derive(canMessage, [this, account] { return subject.value().allowsMessage(account(), profile()); });
}

std::optional<Person> ProfilePopoverModel::base() const {
    const auto& session = store->session;
    const auto known = subject.value().person(session.account.id);
    if (!known || known->id != session.account.id)
        return known;
    const auto own = session.currentProfile();
    return Person{.id = own.id,
                  .displayName = own.label(),
                  .username = own.username,
                  .avatarUrl = own.avatarUrl,
                  .kind = "person"};
}

std::optional<Person> ProfilePopoverModel::profile() const {
    return details.value() ? details.value() : base();
}

void ProfilePopoverModel::load() {
    if (!subject.value().blocked())
        scope.start(fetch());
}

Task<> ProfilePopoverModel::fetch() {
    const auto session = store->session;
    const auto about = subject.value();
    const auto known = base();
    if (!known && about.chat.visible() && about.chat.type == u"direct") {
        try {
            const auto loaded = co_await session.read<ChatDetails>(
                APIRequest("/conversations/" + pathSegment(about.chat.conversationId), HTTPMethod::get));
            details = about.person(session.account.id, &loaded);
        } catch (const std::exception&) {
            // The card shows what is already known.
        }
    }
    const auto target = profile();
    if (!target || target->id.isEmpty() ||
        (target->relationship && target->relationship->status == u"blocked"))
        co_return;
    try {
        const auto loaded =
            co_await session.read<Person>(APIRequest("/users/" + pathSegment(target->id), HTTPMethod::get));
        if (loaded.id == target->id && session.token())
            details = loaded;
    } catch (const std::exception&) {
    }
}

void ProfilePopoverModel::message() {
    if (canMessage)
        opening.begin([this] { return openChat(); });
}

Task<> ProfilePopoverModel::openChat() {
    const auto about = subject.value();
    auto& windows = store->session.get<ChatWindows>();
    const auto place = windows.place();
    const auto wanted =
        about.known ? co_await store->session.get<NewChats>().directChat(*profile()) : about.chat;
    windows.show(wanted, place);
    Q_EMIT done();
}

#include "moc_ProfilePopoverModel.cpp"
