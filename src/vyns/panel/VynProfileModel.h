#pragma once

#include "ProfileEditor.h"
#include "ViewModel.h"
#include "VynInfoModel.h"

class ProfilePhotoModel;

/// Edits the profile of the open agent.
class VynProfileModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    // Set only once.
    OBSERVED(VynInfoModel*, info)
    Q_PROPERTY(ProfileEditor* editor READ editor CONSTANT)

public:
    ProfileEditor* editor() { return &texts; }

    Q_INVOKABLE void save();
    Q_INVOKABLE void upload(ProfilePhotoModel* photo) const;

private:
    void begin() override;
    void show();

    /// The id of the account whose profile is edited.
    QString account;
    ProfileEditor texts;
};
