#include "CreateVynModel.h"

#include "Inbox.h"
#include "VynCreation.h"

VynCreation& CreateVynModel::creation() const {
    return store->session.get<VynCreation>();
}

void CreateVynModel::begin() {
    auto& creation = this->creation();
    const auto& known = creation.pending.value();
    name = known ? known->name : QString();
    local = known ? known->local : creation.cli.installed();
    localSetup = creation.read_localSetup();

    const auto isValid = [this] { return VynCreation::valid(name.value().trimmed()); };
    pending.setBinding([&creation] { return creation.pending.value().has_value(); });
    working.setBinding([this, &creation] { return attempt.running || creation.working; });
    needsSetup.setBinding([this] { return local && !pending; });
    ready.setBinding(
        [this, isValid] { return isValid() && (!needsSetup || localSetup->stage == LocalSetup::Ready); });
    message.setBinding([this, isValid]() -> QString {
        return name.value().trimmed().isEmpty() || isValid() ? attempt.error.value()
                                                             : tr("Use up to 100 characters.");
    });
    name.onChange(this, [this] { attempt.error = QString(); });
    local.onChange(this, [this] {
        attempt.error = QString();
        if (!local)
            localSetup->cancel();
    });
}

void CreateVynModel::create() {
    if (!ready)
        return;
    attempt.begin([this]() -> Task<> {
        const auto chat = co_await creation().create(name, local);
        store->select(store->inbox.row(chat.conversationId).value_or(chat));
        Q_EMIT created();
    });
}

void CreateVynModel::leave() {
    localSetup->cancel();
}

#include "moc_CreateVynModel.cpp"
