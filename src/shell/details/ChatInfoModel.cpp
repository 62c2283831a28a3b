#include "ChatInfoModel.h"

#include "APIRequest.h"
#include "AccountPrivacy.h"
#include "ChatEvents.h"
#include "ChatFeedback.h"
#include "CommonGroupsModel.h"
#include "GroupJoinRequest.h"
#include "Inbox.h"
#include "Membership.h"
#include "OwnBackground.h"
#include "ProfileLink.h"

// The contents of the chat info. ChatInfoChanges.cpp contains the actions.

void ChatInfoModel::begin() {
    group.setBinding([this] { return conversation->chat.value().type == u"group"; });
    loaded.setBinding([this] { return details() != nullptr; });
    joined.setBinding([this] { return own() != nullptr; });
    manages.setBinding(
        [this] { return group && details() && details()->managesGroup(conversation->accountID()); });
    vyn.setBinding([this] {
        const auto own =
            details() ? details()->vyn(conversation->chat, conversation->accountID()) : std::nullopt;
        return own ? own->id : QString();
    });
    showIdentity();
    showRights();
    followNews();
}

const ChatDetails* ChatInfoModel::details() const {
    const auto& known = conversation->membership.details.value();
    return known ? &*known : nullptr;
}

const ChatDetails::Member* ChatInfoModel::own() const {
    return details() ? details()->member(conversation->accountID()) : nullptr;
}

std::optional<ChatReport> ChatInfoModel::reported() const {
    return details() ? ChatReport::about(conversation->chat, *details(), conversation->accountID())
                     : std::nullopt;
}

std::optional<Person> ChatInfoModel::peer() const {
    const auto about = reported();
    if (!about || about->isGroup)
        return std::nullopt;
    if (profile.value() && profile.value()->id == about->target)
        return profile.value();
    const auto& user = details()->member(about->target)->user;
    return user && user->id == about->target ? user : std::nullopt;
}

void ChatInfoModel::showIdentity() {
    const auto text = [](const std::optional<QString>& value) { return value.value_or(QString()); };
    const auto derive = []<class T>(ObservedValue<T>& property, auto value) {
        property.setBinding([value]() -> T { return T(value()); });
    };
    derive(chat, [this] { return conversation->chat.value(); });
    derive(name, [this] { return conversation->chat.value().name(); });
    derive(url, [this, text] {
        const auto known = peer();
        return text(known && known->avatarUrl ? known->avatarUrl : conversation->chat.value().avatarUrl);
    });
    derive(username, [this, text] { return peer() ? text(peer()->username) : QString(); });
    derive(showsVynBadge, [this] {
        return !group && ((peer() && peer()->showsVynBadge()) || conversation->chat.value().showsVynBadge());
    });
    derive(presenceID, [this] { return group || blocked || !canReport ? QString() : report.value().target; });
    derive(subject, [this] {
        const auto known = peer();
        return known ? ProfileSubject::of(*known) : ProfileSubject::of(conversation->chat.value());
    });
    derive(memberCount, [this] {
        const auto count = conversation->membership.members().size();
        return !group || count == 0 ? QString() : count == 1 ? tr("1 member") : tr("%1 members").arg(count);
    });
    const auto settings = [this] {
        return details() && details()->metadata ? *details()->metadata : ChatDetails::Details();
    };
    derive(about, [settings, text] { return text(settings().description); });
    derive(announcement, [settings, text] { return text(settings().announcementText); });
    derive(wholeAnnouncement, [this] { return StyledText::plain(announcement); });
    derive(profileLink, [this] {
        const auto known = peer();
        return known ? publicProfileLink(*known).value_or(QUrl()).toString() : QString();
    });
}

void ChatInfoModel::showRights() {
    const auto status = [this] {
        const auto known = peer();
        return known && known->relationship ? known->relationship->status : QString();
    };
    person.setBinding([this] { return peer() ? peer()->id : QString(); });
    blocked.setBinding([status] { return status() == u"blocked"; });
    hasCommonGroups.setBinding([this] {
        return !group && canReport &&
               !groupsInCommon(store->inbox.chats.value(), report.value().target).empty();
    });

    canAdd.setBinding([this] {
        if (group)
            return own() && details()->mayAdd(conversation->accountID());
        if (!reported())
            return false;
        const auto known = peer();
        const bool isAgent = (known && known->showsVynBadge()) || conversation->chat.value().showsVynBadge();
        return !isAgent || details()->isAssistantOwnConversation == true;
    });
    muted.setBinding([this] { return conversation->chat.value().muteNotifications == true; });
    pinned.setBinding([this] { return conversation->chat.value().pinned; });
    hasBackground.setBinding([this] { return conversation->get<OwnBackground>().file.value().has_value(); });
    hasReceipts.setBinding([this] { return own() && conversation->isDirect(); });
    knowsReceipts.setBinding([this] { return own() && own()->sendReadReceipts; });
    receipts.setBinding([this, known = false]() mutable {
        if (own() && own()->sendReadReceipts)
            known = *own()->sendReadReceipts;
        return known;
    });
    savingReceipts.setBinding([this] { return conversation->membership.savingReceipts.value(); });

    canBlock.setBinding([this, status] {
        const auto known = peer();
        return known && status() != u"not_available" && known->kind != u"agent" &&
               !conversation->chat.value().assistantId;
    });
    canReport.setBinding([this] { return reported().has_value(); });
    report.setBinding([this] { return reported().value_or(ChatReport()); });
    canGiveFeedback.setBinding(
        [this] { return details() && ChatFeedback::about(*conversation.value(), nullptr).has_value(); });
    const auto owner = [this] {
        return own() && details()->metadata ? details()->metadata->ownerId : std::nullopt;
    };
    canExit.setBinding([this, owner] { return group && owner(); });
    owns.setBinding([this, owner] { return canExit && owner() == conversation->accountID(); });
}

void ChatInfoModel::followNews() {
    refresh();
    windowActive.onChange(this, [this] {
        if (windowActive && !group)
            refresh();
        else if (windowActive)
            updateRequests();
    });
    sendsReceipts.setBinding([&privacy = store->session.get<AccountPrivacy>()] {
        return privacy.values.value() && privacy.values.value()->showReadReceipts;
    });
    sendsReceipts.onChange(this, [this] {
        if (!group)
            refresh();
    });
    followPages();

    target.setBinding([this] {
        // Don't use `report`: it may not have been updated yet, and name a person who is no longer in the
        // details.
        const auto about = reported();
        if (!about || about->isGroup)
            return Person();
        return details()->member(about->target)->user.value_or(Person{.id = about->target});
    });
    const auto look = [this] {
        loadingProfile.reset();
        if (const auto& id = target.value().id; !id.isEmpty())
            loadingProfile = scope.start(loadProfile(id));
    };
    target.onChange(this, look);
    look();
}

/// Closes pages that the user may not see any more.
void ChatInfoModel::followPages() {
    const auto followRights = [this] {
        if (loaded && !manages && page == Requests)
            page = Overview;
        updateRequests();
    };
    manages.onChange(this, followRights);
    loaded.onChange(this, followRights);
    page.onChange(this, &ChatInfoModel::updateRequests);
    connect(&conversation->session.get<ChatEvents>(), &ChatEvents::received, this,
            [this](const ChatEvent& event) {
                if (GroupJoinRequest::mayChange(event))
                    updateRequests();
            });
    updateRequests();
    memberCount.onChange(this, [this] {
        if (conversation->membership.members().empty() && page == Members)
            page = Overview;
    });
}

void ChatInfoModel::updateRequests() {
    if (!manages)
        requests = 0;
    else if (page == Overview)
        scope.start(counting.now());
}

Task<> ChatInfoModel::countRequests() {
    try {
        const auto pending = co_await GroupJoinRequest::load(conversation->session, conversation->id());
        if (manages)
            requests = int(pending.size());
    } catch (const std::exception&) {
        // The page with the requests shows the error.
    }
}

void ChatInfoModel::refresh() {
    reading.reset();
    reading = scope.start(loadDetails());
}

Task<> ChatInfoModel::loadDetails() {
    refreshing = true;
    conversation->membership.invalidateReadReceipts();
    co_await store->loadDetails(conversation->shared_from_this());
    refreshing = false;
}

Task<> ChatInfoModel::loadProfile(QString id) {
    try {
        const auto known = co_await conversation->session.read<std::optional<Person>>(
            APIRequest("/users/" + pathSegment(id), HTTPMethod::get));
        if (known && known->id == id)
            profile = known;
    } catch (const std::exception&) {
        // The details of the chat are sufficient.
    }
}

#include "moc_ChatInfoModel.cpp"
