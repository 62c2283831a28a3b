#pragma once

#include "DeferredObserver.h"
#include "FileChooser.h"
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

/// Edits the private details of a contact, and saves them.
class PrivateContactEditor : public QObject, public std::enable_shared_from_this<PrivateContactEditor> {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("ContactViewModel creates it.")
    using Photos = RowModel<ContactPhotoRow, &ContactPhotoRow::id>;

    /// The details are loaded and can be edited.
    DERIVED(bool, loaded)
    DERIVED(QString, nickname)
    DERIVED(QStringList, phoneNumbers)
    DERIVED(QStringList, tags)
    DERIVED(QString, notes)
    /// The uploaded photos, followed by the new ones.
    ROWS(Photos, photos)
    /// The details are being loaded or saved, or photos are being read from files.
    DERIVED(bool, busy)
    /// Which text is too long or why the last operation failed, or empty.
    DERIVED(QString, message)
    /// There are unsaved changes.
    DERIVED(bool, edited)
    DERIVED(bool, canSave)

public:
    static constexpr int maxPhotos = 20;

    struct Addition {
        QUuid id;
        QByteArray jpeg;
        bool operator==(const Addition&) const = default;
    };

    /// Use `makeSharedDeletedLater`, because running tasks keep the editor alive.
    PrivateContactEditor(Session session, const QString& contact);

    const Session session;
    /// The details as the service has them; absent until they are loaded.
    ObservedValue<std::optional<PrivateContactDetails>> original;
    ObservedValue<PrivateContactDetails> draft;
    /// Photos that haven't been uploaded yet.
    ObservedValue<std::vector<Addition>> additions;
    ObservedValue<QString> error;
    /// The last save has changed the nickname.
    bool savedNickname = false;

    /// Never fails: see `error`.
    Task<> load();
    /// Returns whether the service has confirmed all changes.
    Task<bool> save();
    /// Adds the photos in these files, or none of them if there are too many.
    Task<> add(QList<QUrl> files);
    /// Returns how many more photos can be added.
    int space() const;
    /// Returns the content of a photo, whether it has been uploaded or not.
    Task<QByteArray> photo(QUuid id) const;
    /// The request that uploads a photo.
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
    /// `renamed` is true if the nickname has changed.
    void saved(bool renamed);

private:
    Task<> send();
    Task<> choose(FileChoice choice);
    void listPhotos();

    DeferredObserver photoChange{[this] { listPhotos(); }};
    const QString path;
    /// The fields of a request whose response was lost. The next one sends them again.
    ObservedValue<QSet<QString>> unconfirmed;
    TaskScope scope;
};
