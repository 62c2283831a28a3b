import QtQuick
import Vyn

/// The page for editing the name, the texts and the photo of an agent.
AccountProfile {
    id: page

    required property VynInfoModel info
    readonly property managedVyn vyn: info.vyn
    readonly property VynProfileModel model: VynProfileModel {
        info: page.info
    }

    signal back

    editor: model.editor
    account: vyn.account
    label: vyn.name
    name: vyn.name
    username: vyn.username
    photo: vyn.photo
    isVyn: true
    inside: true
    onClosed: back()
    onSaveWanted: model.save()
    onUploadWanted: photo => model.upload(photo)

    CallVoicePicker {
        store: page.store
        assistant: page.vyn.id
    }
}
