#pragma once

#include "ChatChanges.h"
#include "ViewModel.h"

#include <QVariant>

/// How a group presents itself, while somebody changes it.
class EditGroupModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(int longestName MEMBER longestName CONSTANT)
    Q_PROPERTY(int longestText MEMBER longestText CONSTANT)
    // It stays as it is.
    OBSERVED(Conversation*, room)
    OBSERVED(QString, name)
    OBSERVED(QString, about)
    OBSERVED(QString, notice)
    // As the service counts them.
    DERIVED(int, nameLength)
    DERIVED(int, aboutLength)
    DERIVED(int, noticeLength)
    /// The chosen photo, a QImage for a `ShownPicture`; null for none.
    DERIVED(QVariant, picture)
    /// Of the photo that the group has.
    DERIVED(QString, url)
    /// The user can change the photo and the announcement.
    DERIVED(bool, manages)
    /// Something would be lost if this closed.
    DERIVED(bool, changed)
    DERIVED(bool, ready)
    /// Nothing can be changed or closed now.
    DERIVED(bool, busy)
    /// What has not worked; empty for nothing.
    DERIVED(QString, error)

public:
    EditGroupModel();

    /// `pixels` of the place where the photo is shown.
    Q_INVOKABLE void choosePhoto(int pixels);
    Q_INVOKABLE void save();

Q_SIGNALS:
    void saved();

protected:
    void begin() override;

private:
    /// As the service has them.
    struct Texts {
        QString name;
        QString about;
        QString notice;
        bool operator==(const Texts&) const = default;
    };
    struct Step {
        GroupEdit edit;
        /// What holds once it has worked.
        std::function<void()> done;
    };

    std::vector<Step> steps();
    Task<> pick(int pixels);
    Task<> apply();

    const int longestName = GroupEdit::longestName;
    const int longestText = GroupEdit::longestText;
    ObservedValue<Texts> original;
    ObservedValue<QByteArray> photo;
    TaskScope scope;
};
