#pragma once

#include "ProfileEditor.h"
#include "ViewModel.h"
#include "VynInfoModel.h"

class ProfilePhotoModel;

/// The profile of the open agent, while its owner changes it.
class VynProfileModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    // It stays as it is.
    OBSERVED(VynInfoModel*, info)
    Q_PROPERTY(ProfileEditor* editor READ editor CONSTANT)

public:
    ProfileEditor* editor() { return &texts; }

    Q_INVOKABLE void save();
    Q_INVOKABLE void upload(ProfilePhotoModel* photo) const;

private:
    void begin() override;
    void show();

    /// Whose profile it is.
    QString account;
    ProfileEditor texts;
    QPropertyNotifier vynChange;
};
