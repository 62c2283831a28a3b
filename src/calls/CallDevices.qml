import QtQuick
import Vyn

/// A page for choosing the camera of a call, and the microphone and the speakers of the computer.
Column {
    id: page

    required property Call call

    spacing: 12

    CallDevicesModel {
        id: model

        call: page.call
    }

    Label {
        style: Label.Headline
        text: qsTr("Call devices")
        Accessible.role: Accessible.Heading
    }

    CallDeviceRow {
        visible: page.call.vyn === null
        enabled: model.hasCameras && !page.call.changingCamera
        title: qsTr("Camera")
        titles: model.cameras
        currentIndex: model.camera
        onActivated: index => model.chooseCamera(index)
    }

    Separator {
        width: parent.width
    }

    Label {
        style: Label.Callout
        font.weight: Font.DemiBold
        text: qsTr("Computer sound")
        Accessible.role: Accessible.Heading
    }

    CallDeviceRow {
        enabled: model.hasMicrophones
        title: qsTr("Microphone")
        titles: model.microphones
        currentIndex: model.microphone
        onActivated: index => model.chooseMicrophone(index)
    }

    CallDeviceRow {
        enabled: model.hasLoudspeakers
        title: qsTr("Speakers")
        titles: model.loudspeakers
        currentIndex: model.loudspeaker
        onActivated: index => model.chooseLoudspeaker(index)
    }

    Label {
        width: parent.width
        style: Label.Footnote
        color: Theme.secondary
        wrapMode: Text.Wrap
        text: qsTr("Changes to computer sound also apply to other apps using the system defaults.")
    }

    OutcomeText {
        width: parent.width
        style: Label.Footnote
        color: Theme.orange
        text: model.change.failed ? qsTr("Couldn’t switch audio devices. Check Sound in the system settings.") : ""
    }
}
