import QtQuick
import Vyn

/// The status and the engines of a person's computer on which an agent runs, with a button that moves the
/// agent to the cloud.
Column {
    id: local

    required property VynComputer computer

    spacing: Theme.space12

    LocalComputerStatusModel {
        id: model

        computer: local.computer
        seen: local.visible && local.Window.visibility !== Window.Hidden && local.Window.visibility !== Window.Minimized
        onReconnectFailed: voice.announce(model.status)
    }

    Announcement {
        id: voice
    }

    ComputerHeading {
        icon: "desktopcomputer"
        title: model.title
        note: model.status

        Spinner {
            anchors.verticalCenter: parent.verticalCenter
            visible: local.computer.reconnecting
        }

        Button {
            implicitHeight: 26
            visible: model.canReconnect
            text: qsTr("Reconnect")
            onClicked: model.reconnect()
        }
    }

    // Reconnecting may have failed because the agent tool isn't ready.
    Loader {
        width: parent.width
        active: model.failed
        visible: active

        sourceComponent: LocalSetupView {
            setup: local.computer.localSetup
        }
    }

    Separator {
        width: parent.width
        visible: model.engines.count > 0
    }

    RuntimeOptions {
        width: parent.width
        visible: model.engines.count > 0
        engines: model.engines
        updating: model.updating
        onChosen: engine => model.choose(engine)
        onCheckWanted: model.checkAgain()
    }

    OutcomeText {
        width: parent.width
        style: Label.Callout
        color: Theme.secondary
        text: model.engines.count > 0 && model.updateFailed ? qsTr("Couldn’t confirm the change. Check again.") : ""
    }

    Column {
        enabled: !model.updating

        MoveComputerButton {
            computer: local.computer
        }
    }
}
