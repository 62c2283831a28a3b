#pragma once

#include "FileChooser.h"
#include "Follower.h"
#include "Observed.h"
#include "PrivateContactDetails.h"
#include "RowModel.h"
#include "Session.h"

#include <QUrl>
#include <QtQml/qqmlregistration.h>

struct ContactPhotoRow {
    QString id;
    bool operator==(const ContactPhotoRow&) const = default;
};
BOOST_DESCRIBE_STRUCT(ContactPhotoRow, (), (id))

/// What a person changes in their notes about somebody, until it is saved.
class PrivateContactEditor : public QObject, public std::enable_shared_from_this<PrivateContactEditor> {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The sheet makes it.")
    using Photos = RowModel<ContactPhotoRow, &ContactPhotoRow::id>;

    /// They are known, and can be changed.
    DERIVED(bool, loaded)
    DERIVED(QString, nickname)
    DERIVED(QStringList, phoneNumbers)
    DERIVED(QStringList, tags)
    DERIVED(QString, notes)
    /// First those that the service has.
    ROWS(Photos, photos)
    /// Something is loaded, saved or read from files.
    DERIVED(bool, busy)
    /// What is wrong with the texts, or why the last work failed; empty for nothing.
    DERIVED(QString, message)
    /// Something has changed that the service doesn't know.
    DERIVED(bool, edited)
    DERIVED(bool, canSave)

public:
    static constexpr int mostPhotos = 20;

    struct Addition {
        QUuid id;
        QByteArray jpeg;
        bool operator==(const Addition&) const = default;
    };

    /// Use `makeForViews`: its tasks hold it.
    PrivateContactEditor(Session session, const QString& contact);

    const Session session;
    /// As the service has them; none until they were loaded.
    ObservedValue<std::optional<PrivateContactDetails>> original;
    ObservedValue<PrivateContactDetails> draft;
    /// Photos that the service hasn't got yet.
    ObservedValue<std::vector<Addition>> additions;
    ObservedValue<QString> error;
    /// The last change was about the name, too.
    bool savedNickname = false;

    /// Never fails: see `error`.
    Task<> load();
    /// True once the service has confirmed all changes.
    Task<bool> save();
    /// Adds the pictures of these files, or none of them when there is no room for all.
    Task<> add(QList<QUrl> files);
    /// How many more photos there can be.
    int space() const;
    /// Of a photo that the service has, or that was added.
    Task<QByteArray> photo(QUuid id) const;
    /// One photo on its way to the service.
    static Endpoint upload(const QByteArray& jpeg);

    // For views
    Q_INVOKABLE void startLoading();
    Q_INVOKABLE void startSaving();
    Q_INVOKABLE void choosePhotos();
    Q_INVOKABLE void chooseFiles();
    Q_INVOKABLE void removePhoto(const QString& id);
    Q_INVOKABLE void writeNickname(const QString& text);
    Q_INVOKABLE void writePhoneNumbers(const QStringList& numbers);
    Q_INVOKABLE void writeTags(const QStringList& tags);
    Q_INVOKABLE void writeNotes(const QString& text);

Q_SIGNALS:
    /// `renamed` when the contact has another name now.
    void saved(bool renamed);

private:
    Task<> send();
    Task<> choose(FileChoice choice);
    void listPhotos();

    Follower photoChange{[this] { listPhotos(); }};
    const QString path;
    /// What the service was last told, and may not have heard.
    ObservedValue<QSet<QString>> unconfirmed;
    TaskScope scope;
};
