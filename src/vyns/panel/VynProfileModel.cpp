#include "VynProfileModel.h"

#include "ProfilePhotoModel.h"

void VynProfileModel::begin() {
    account = info->vyn.value().profile.id;
    info->vyn.onChange(this, &VynProfileModel::show);
    show();
}

void VynProfileModel::show() {
    const auto& profile = info->vyn.value().profile;
    if (profile.id == account)
        texts.setProfile({.userId = profile.id, .bio = profile.bio});
}

void VynProfileModel::save() {
    texts.save(
        [info = info->shared_from_this(), account = account](ProfileField::Field field, const QString& text) {
            return info->save(field, text, account);
        });
}

void VynProfileModel::upload(ProfilePhotoModel* photo) const {
    photo->save(info->session, [info = info->shared_from_this(), account = account](
                                   const QByteArray& picture) { return info->upload(picture, account); });
}

#include "moc_VynProfileModel.cpp"
