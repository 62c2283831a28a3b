#pragma once

#include "ChatDetails.h"
#include "ChatReport.h"
#include "ChatStore.h"
#include "ClearHistory.h"
#include "GroupMemberChange.h"
#include "ProfileSubject.h"
#include "StyledText.h"
#include "ViewModel.h"

/// Who or what a chat is, and what the user can do with it as a whole.
class ChatInfoModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
public:
    enum Page { Overview, Pins, Groups, Members, Requests, Background, Sent, Approvals };
    Q_ENUM(Page)

    // The first two stay as they are.
    OBSERVED(ChatStore*, store)
    OBSERVED(Conversation*, room)
    OBSERVED(bool, windowActive)
    OBSERVED(Page, page)

    // Who it is
    DERIVED(Chat, chat)
    DERIVED(QString, name)
    DERIVED(QString, url)
    DERIVED(QString, username)
    DERIVED(bool, showsVynBadge)
    /// Whose presence is shown; empty for nobody.
    DERIVED(QString, presenceID)
    /// For the profile card.
    DERIVED(ProfileSubject, subject)
    DERIVED(QString, memberCount)
    DERIVED(QString, about)
    DERIVED(QString, announcement)
    /// The same with its links.
    DERIVED(StyledText, wholeAnnouncement)
    /// Of the other person's public profile; empty for none.
    DERIVED(QString, profileLink)

    // What is known of it
    DERIVED(bool, group)
    /// The service has sent the details.
    DERIVED(bool, loaded)
    DERIVED(bool, refreshing)
    /// The user is in the chat.
    DERIVED(bool, joined)
    DERIVED(bool, manages)
    /// How many people wait to join the group that the user manages.
    DERIVED(int, requests)
    /// The account of the user's own agent whose chat it is; empty for other chats.
    DERIVED(QString, vyn)
    /// The other one of a direct chat; empty while they are not known.
    DERIVED(QString, person)
    DERIVED(bool, blocked)
    DERIVED(bool, hasCommonGroups)

    // What can be done
    /// People can be added, or a group be made with them.
    DERIVED(bool, canAdd)
    DERIVED(bool, muted)
    DERIVED(bool, pinned)
    DERIVED(bool, hasBackground)
    /// The user can say here whether they send read receipts.
    DERIVED(bool, hasReceipts)
    DERIVED(bool, knowsReceipts)
    /// As it was known last.
    DERIVED(bool, receipts)
    DERIVED(bool, savingReceipts)
    DERIVED(bool, canBlock)
    DERIVED(bool, canReport)
    DERIVED(ChatReport, report)
    DERIVED(bool, canGiveFeedback)
    DERIVED(bool, canExit)
    /// The user owns the group.
    DERIVED(bool, owns)
    /// A change is on its way: no other can begin.
    DERIVED(bool, working)

    Q_INVOKABLE void refresh();
    Q_INVOKABLE void copyChatId() const;
    Q_INVOKABLE void mute();
    Q_INVOKABLE void pin();
    Q_INVOKABLE void sendReceipts(bool on);
    /// Asks the service what there is to clear: see `clearPrepared`.
    Q_INVOKABLE void prepareClear();
    Q_INVOKABLE void clear();
    /// Or lets them write again. Nothing happens when the chat has become another person's.
    Q_INVOKABLE void block(const QString& person, bool blocking);
    Q_INVOKABLE void manage(const GroupMemberChange& change);
    /// Leaves the group, or disbands it: as the user was asked, whoever owns it by now.
    Q_INVOKABLE void exit(bool disbands);

Q_SIGNALS:
    void clearPrepared();
    /// The panel has done its work.
    void done();

protected:
    void begin() override;

private:
    void showIdentity();
    void showRights();
    void followNews();
    void followPages();
    /// Null while they are not known.
    const ChatDetails* details() const;
    const ChatDetails::Member* own() const;
    std::optional<ChatReport> reported() const;
    std::optional<Person> peer() const;
    Task<> loadProfile(QString id);
    Task<> loadDetails();
    void countRequests();
    void change(std::function<Task<>()> work);
    /// For work that may end after the panel has closed.
    std::function<void()> closing();

    /// What the service tells of the other person alone.
    ObservedValue<std::optional<Person>> profile;
    /// The same person as the chat's details tell of them: a change there is followed by more.
    ObservedValue<Person> target;
    /// Of the whole account: the chat's own setting follows it.
    ObservedValue<bool> sendsReceipts;
    std::optional<ClearHistory> prepared;
    std::vector<QPropertyNotifier> changes;
    RunningTask loadingProfile;
    RunningTask counting;
    RunningTask reading;
    TaskScope scope;
};
