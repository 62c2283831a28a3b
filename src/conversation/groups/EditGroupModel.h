#pragma once

#include "ChatChanges.h"
#include "ViewModel.h"

#include <QVariant>

/// The name, the photo and the texts of a group while they are being edited.
class EditGroupModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(int maxNameLength MEMBER maxNameLength CONSTANT)
    Q_PROPERTY(int maxTextLength MEMBER maxTextLength CONSTANT)
    // Set only once.
    OBSERVED(Conversation*, conversation)
    OBSERVED(QString, name)
    OBSERVED(QString, about)
    OBSERVED(QString, notice)
    // The lengths as the service counts them.
    DERIVED(int, nameLength)
    DERIVED(int, aboutLength)
    DERIVED(int, noticeLength)
    /// The selected photo as a `QImage` for `ShownPicture`, or null.
    DERIVED(QVariant, picture)
    /// The address of the group's current photo.
    DERIVED(QString, url)
    /// The user may change the photo and the announcement.
    DERIVED(bool, manages)
    /// There are unsaved changes.
    DERIVED(bool, changed)
    DERIVED(bool, ready)
    /// Nothing can be changed at the moment, and the sheet can't be closed.
    DERIVED(bool, busy)
    /// The error message, or empty.
    DERIVED(QString, error)

public:
    EditGroupModel();

    /// `pixels` is the size of the preview.
    Q_INVOKABLE void choosePhoto(int pixels);
    Q_INVOKABLE void save();

Q_SIGNALS:
    void saved();

protected:
    void begin() override;

private:
    /// The texts that the service has.
    struct Texts {
        QString name;
        QString about;
        QString notice;
        bool operator==(const Texts&) const = default;
    };
    struct Step {
        GroupEdit edit;
        /// Called when the edit has been saved.
        std::function<void()> done;
    };

    std::vector<Step> steps();
    Task<> pick(int pixels);
    Task<> apply();

    const int maxNameLength = GroupEdit::maxNameLength;
    const int maxTextLength = GroupEdit::maxTextLength;
    ObservedValue<Texts> original;
    ObservedValue<QByteArray> photo;
    TaskScope scope;
};
