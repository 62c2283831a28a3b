#pragma once

#include "ChatDetails.h"
#include "ChatReport.h"
#include "ChatStore.h"
#include "ClearHistory.h"
#include "CoalescedReload.h"
#include "GroupMemberChange.h"
#include "ProfileSubject.h"
#include "StyledText.h"
#include "ViewModel.h"

/// The state of the chat info: what a chat is, and which actions the user has.
class ChatInfoModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
public:
    enum Page { Overview, Pins, Groups, Members, Requests, Background, Sent, Approvals };
    Q_ENUM(Page)

    // `store` and `conversation` are set only once.
    OBSERVED(ChatStore*, store)
    OBSERVED(Conversation*, conversation)
    OBSERVED(bool, windowActive)
    OBSERVED(Page, page)

    // Identity
    DERIVED(Chat, chat)
    DERIVED(QString, name)
    DERIVED(QString, url)
    DERIVED(QString, username)
    DERIVED(bool, showsVynBadge)
    /// The id of the person whose online status is shown, or empty.
    DERIVED(QString, presenceID)
    /// For the profile card.
    DERIVED(ProfileSubject, subject)
    DERIVED(QString, memberCount)
    DERIVED(QString, about)
    DERIVED(QString, announcement)
    /// The announcement with clickable links.
    DERIVED(StyledText, wholeAnnouncement)
    /// The link to the other person's public profile, or empty.
    DERIVED(QString, profileLink)

    // State
    DERIVED(bool, group)
    /// The service has sent the details of the chat.
    DERIVED(bool, loaded)
    DERIVED(bool, refreshing)
    DERIVED(bool, joined)
    DERIVED(bool, manages)
    /// The number of people who have asked to join the group. Only known if the user manages it.
    DERIVED(int, requests)
    /// The id of the user's own agent if this is its chat, or empty.
    DERIVED(QString, vyn)
    /// The id of the other person in a direct chat; empty if unknown.
    DERIVED(QString, person)
    DERIVED(bool, blocked)
    DERIVED(bool, hasCommonGroups)

    // Actions
    /// People can be added. In a direct chat, this creates a group.
    DERIVED(bool, canAdd)
    DERIVED(bool, muted)
    DERIVED(bool, pinned)
    DERIVED(bool, hasBackground)
    /// There is a setting for read receipts in this chat.
    DERIVED(bool, hasReceipts)
    DERIVED(bool, knowsReceipts)
    /// The last known value.
    DERIVED(bool, receipts)
    DERIVED(bool, savingReceipts)
    DERIVED(bool, canBlock)
    DERIVED(bool, canReport)
    DERIVED(ChatReport, report)
    DERIVED(bool, canGiveFeedback)
    DERIVED(bool, canExit)
    DERIVED(bool, owns)
    /// A change is running, and no other one can be started.
    DERIVED(bool, working)

    Q_INVOKABLE void refresh();
    Q_INVOKABLE void copyChatId() const;
    Q_INVOKABLE void mute();
    Q_INVOKABLE void pin();
    Q_INVOKABLE void sendReceipts(bool on);
    /// Asks the service what can be cleared, then emits `clearPrepared`.
    Q_INVOKABLE void prepareClear();
    Q_INVOKABLE void clear();
    /// Blocks or unblocks a person. Does nothing if `person` is no longer the other person in the chat.
    Q_INVOKABLE void block(const QString& person, bool blocking);
    Q_INVOKABLE void manage(const GroupMemberChange& change);
    /// Leaves or disbands the group, as the user has confirmed. Fails if the group's owner has changed in the
    /// meantime.
    Q_INVOKABLE void exit(bool disbands);

Q_SIGNALS:
    void clearPrepared();
    /// Emitted when the pane should close.
    void done();

protected:
    void begin() override;

private:
    void showIdentity();
    void showRights();
    void followNews();
    void followPages();
    /// Null until they have been loaded.
    const ChatDetails* details() const;
    const ChatDetails::Member* own() const;
    std::optional<ChatReport> reported() const;
    std::optional<Person> peer() const;
    Task<> loadProfile(QString id);
    Task<> loadDetails();
    void updateRequests();
    Task<> countRequests();
    void change(std::function<Task<>()> work);
    /// Returns a function that emits `done` if the pane still exists.
    std::function<void()> closing();

    /// The other person's profile as returned by the service.
    ObservedValue<std::optional<Person>> profile;
    /// The other person in the details of the chat. A change there reloads `profile`.
    ObservedValue<Person> target;
    /// The account's general setting, which also changes that of the chat.
    ObservedValue<bool> sendsReceipts;
    std::optional<ClearHistory> prepared;
    RunningTask loadingProfile;
    CoalescedReload counting{[this] { return countRequests(); }};
    RunningTask reading;
    TaskScope scope;
};
