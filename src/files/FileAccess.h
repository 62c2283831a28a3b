#pragma once

#include "AsyncAction.h"
#include "LibraryList.h"
#include "Person.h"
#include "RowModel.h"

/// Who can open a file of the library: anyone with its link, or people who are invited.
class FileAccess : public ViewModel {
    Q_OBJECT
    QML_ELEMENT

public:
    struct Invited {
        QString invitation;
        QString name;
        bool accepted;
        /// The link for the invited person, or empty once it isn't needed any more.
        QString link;
        bool operator==(const Invited&) const = default;
        BOOST_DESCRIBE_CLASS(Invited, (), (invitation, name, accepted, link), (), ())
    };
    using Invitations = RowModel<Invited, &Invited::invitation>;
    struct Match {
        QString person;
        QString name;
        QString username;
        bool invited;
        bool operator==(const Match&) const = default;
        BOOST_DESCRIBE_CLASS(Match, (), (person, name, username, invited), (), ())
    };
    using Matches = RowModel<Match, &Match::person>;

    // `files` and `file` are set only once.
    OBSERVED(LibraryList*, files)
    OBSERVED(QString, file)
    /// The name of a person to search for, or an email address to invite.
    OBSERVED(QString, query)
    /// Empty if the file was deleted, or if the user can't share it any more.
    DERIVED(QString, name)
    DERIVED(bool, isPublic)
    DERIVED(QString, link)
    /// The service has confirmed the value of `isPublic`.
    DERIVED(bool, linkChecked)
    /// The invitations are loaded, too.
    DERIVED(bool, loaded)
    DERIVED(bool, busy)
    /// A change is being saved. Not set while the access is only being loaded.
    DERIVED(bool, changing)
    /// `query` is an email address, so no people are searched for.
    DERIVED(bool, isAddress)
    DERIVED(bool, searchFailed)
    /// The link that was copied last.
    DERIVED(QString, copied)
    ROWS(Matches, matches)
    ROWS(Invitations, invitations)
    ASYNC_ACTION(operation)

public:
    Q_INVOKABLE void reload();
    Q_INVOKABLE void setPublic(bool isPublic);
    Q_INVOKABLE void invite(const QString& person);
    Q_INVOKABLE void inviteAddress();
    /// Invites the address that was typed, or the first person found. Returns false if nothing was typed.
    Q_INVOKABLE bool inviteEntered();
    Q_INVOKABLE void remove(const QString& invitation);
    Q_INVOKABLE void copy(const QString& address);

protected:
    void begin() override;

private:
    void perform(std::function<Task<>()> change);
    /// Makes a change. After an error, loads the access again, because the change may have been made.
    Task<> change(std::function<Task<>()> change);
    Task<> load();
    Task<> add(QJsonObject recipient);
    Task<> withdrawInvitation(QUuid invitation);
    void search();
    Task<> find(QString words);
    void update();

    std::shared_ptr<FileLibrary> library;
    std::vector<FileInvitation> invited;
    std::vector<Person> people;
    QString searched;
    RunningTask searching;
    TaskScope scope;
};
