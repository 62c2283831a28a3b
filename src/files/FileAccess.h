#pragma once

#include "Attempt.h"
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
        /// Empty for none that can be given away.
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

    // Both stay as they are.
    OBSERVED(LibraryList*, files)
    OBSERVED(QString, file)
    /// A name, or the address of somebody without an account.
    OBSERVED(QString, query)
    /// Empty once the file has gone, or is no longer the person's to share.
    DERIVED(QString, name)
    DERIVED(bool, isPublic)
    DERIVED(QString, link)
    /// The service has told whether it is public.
    DERIVED(bool, linkChecked)
    /// It has told who is invited, too.
    DERIVED(bool, loaded)
    DERIVED(bool, busy)
    /// Something of it is being changed, and not only read.
    DERIVED(bool, changing)
    /// An address is written: nobody is searched then.
    DERIVED(bool, isAddress)
    DERIVED(bool, searchFailed)
    /// The link that was copied last.
    DERIVED(QString, copied)
    ROWS(Matches, matches)
    ROWS(Invitations, invitations)
    ATTEMPT(operation)

public:
    Q_INVOKABLE void reload();
    Q_INVOKABLE void setPublic(bool isPublic);
    Q_INVOKABLE void invite(const QString& person);
    Q_INVOKABLE void inviteAddress();
    /// The address that is written, or the first who was found. False when nothing is written.
    Q_INVOKABLE bool inviteWritten();
    Q_INVOKABLE void remove(const QString& invitation);
    Q_INVOKABLE void copy(const QString& address);

protected:
    void begin() override;

private:
    void perform(std::function<Task<>()> change);
    /// After a failure the service is asked how things stand: it may have done what was wanted.
    Task<> change(std::function<Task<>()> change);
    Task<> load();
    Task<> add(QJsonObject recipient);
    Task<> takeBack(QUuid invitation);
    void search();
    Task<> find(QString words);
    void update();

    std::shared_ptr<FileLibrary> library;
    std::vector<FileInvitation> invited;
    std::vector<Person> people;
    QString searched;
    std::vector<QPropertyNotifier> changes;
    RunningTask searching;
    TaskScope scope;
};
