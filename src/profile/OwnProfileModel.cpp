#include "OwnProfileModel.h"

#include "NetworkError.h"
#include "ProfilePhotoModel.h"

OwnProfileModel::OwnProfileModel() {
    id.setBinding([this] { return account.value().id; });
    label.setBinding([this] { return account.value().label(); });
    name.setBinding([this] { return account.value().displayName.value_or(QString()); });
    username.setBinding([this] { return account.value().username.value_or(QString()); });
    photo.setBinding([this] { return account.value().avatarUrl.value_or(QString()); });
    email.setBinding([this] { return account.value().email.value_or(QString()); });
    hasPassword.setBinding([this] { return account.value().hasPassword.value_or(true); });
    isVyn.setBinding([this] { return account.value().userType == 1; });
}

void OwnProfileModel::begin() {
    session = app->session();
    chats = &session->get<ChatStore>();
    account.setBinding([this] { return session->currentProfile(); });
    busy.setBinding([this] { return app->busy || texts.saving.running; });
    app->startConfirming();
    load();
}

void OwnProfileModel::load() {
    texts.load(*session);
}

void OwnProfileModel::save() {
    if (!app->busy && session->token())
        texts.save([this](ProfileField::Field field, const QString& text) { return store(field, text); });
}

Task<> OwnProfileModel::store(ProfileField::Field field, QString text) {
    if (field == ProfileField::bio || field == ProfileField::tickle)
        texts.setProfile(co_await saveProfileText(*session, field, text));
    else if (field == ProfileField::name)
        co_await app->updateProfile(session->account.id, {.name = text});
    else
        co_await app->updateProfile(session->account.id, {.username = text});
}

void OwnProfileModel::upload(ProfilePhotoModel* photo) const {
    photo->save(*session, [app = app.value(), session = *session](const QByteArray& picture) -> Task<> {
        if (!session.token())
            throw NetworkError(NetworkError::Kind::unavailable);
        co_await app->updateProfile(session.account.id, {.photo = picture});
    });
}

void OwnProfileModel::changePassword(const QString& current, const QString& fresh) {
    changingPassword.begin([this, current, fresh]() -> Task<> {
        co_await app->updatePassword(session->account.id, current, fresh);
        Q_EMIT passwordChanged();
    });
}

void OwnProfileModel::signOut() const {
    const auto active = app->account();
    if (active && active->id == session->account.id)
        app->startSignOut();
}

#include "moc_OwnProfileModel.cpp"
