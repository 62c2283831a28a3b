#include "PermissionSettingsModel.h"

#include "PhotoLibrary.h"
#include "SystemPermissions.h"
#include "Worker.h"

using SystemPermissions::State;

struct PermissionSettingsModel::States {
    State photos = State::unknown;
    State camera = State::unknown;
    State microphone = State::unknown;
    State notifications = State::unknown;
};

PermissionSettingsModel::PermissionSettingsModel() {
    show({});
}

void PermissionSettingsModel::refresh() {
    reading.reset();
    reading = scope.start(read());
}

Task<> PermissionSettingsModel::read() {
    auto states = co_await inBackground([] {
        return States{.photos = SystemPermissions::reading(PhotoLibrary::standardFolders()),
                      .camera = SystemPermissions::camera(),
                      .microphone = SystemPermissions::microphone()};
    });
    // Show these first, because the state of notifications comes from another program, which may hang.
    show(states);
    states.notifications = co_await SystemPermissions::notifications();
    show(states);
}

void PermissionSettingsModel::show(const States& states) {
    const auto row = [](const QString& title, const QString& detail, State state,
                        std::optional<SystemSettings::Page> page, const QString& allowed = tr("Allowed")) {
        const bool canOpen = page && SystemSettings::has(*page);
        return Row{.title = title,
                   .detail = detail,
                   .status = state == State::allowed   ? allowed
                             : state == State::refused ? tr("Off")
                             : canOpen                 ? tr("Manage")
                                                       : QString(),
                   .page = canOpen ? int(*page) : -1};
    };
    attachments.set(
        {row(tr("Photos"),
             tr("Choose individual photos without access. Allow access to see recent photos and videos in "
                "Chats."),
             states.photos, std::nullopt, tr("Full access")),
         row(tr("Files and folders"), tr("Choose files in the file manager."), State::unknown, std::nullopt),
         row(tr("Screen recording"), tr("Capture part of your screen to share in a chat."),
             SystemPermissions::screenCapture(), std::nullopt)});
    calls.set({row(tr("Microphone"), tr("Record voice messages and talk in calls."), states.microphone,
                   SystemSettings::Page::microphone),
               row(tr("Camera"), tr("Share your video during a call."), states.camera,
                   SystemSettings::Page::camera),
               row(tr("Notifications"), tr("Show alerts for new messages. Choose sounds in General."),
                   states.notifications, SystemSettings::Page::notifications)});
}

void PermissionSettingsModel::openSettings(int page) {
    SystemSettings::open(SystemSettings::Page(page));
}

#include "moc_PermissionSettingsModel.cpp"
