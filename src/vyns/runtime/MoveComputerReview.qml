import QtQuick
import Vyn

/// Explains what happens when an agent is moved, and asks for a confirmation.
Sheet {
    id: review

    required property VynComputer computer
    readonly property MoveComputerModel move: MoveComputerModel {
        computer: review.computer
        asked: true
    }

    title: move.movesToThisComputer ? qsTr("Move to this computer?") : qsTr("Move to Cloud?")
    implicitWidth: 390
    onAccepted: move.start()

    contentItem: Column {
        spacing: Theme.space14

        SheetText {
            width: parent.width
            text: review.move.movesToThisComputer ? qsTr("Moving permanently deletes the cloud computer and its files. Save any files you need first. Your Vyn keeps its chats and saved memories.") : qsTr("Your Vyn may be offline during the move. Files stay on the current computer. Your Vyn keeps its chats and saved memories.")
        }

        Loader {
            width: parent.width
            active: review.move.movesToThisComputer
            visible: active

            sourceComponent: LocalSetupView {
                setup: review.computer.localSetup
            }
        }
    }

    buttons: [
        Button {
            focus: review.move.movesToThisComputer
            text: qsTr("Cancel")
            onClicked: review.reject()
        },
        Button {
            kind: review.move.movesToThisComputer ? Button.Destructive : Button.Accent
            focus: !review.move.movesToThisComputer
            enabled: !review.move.movesToThisComputer || review.computer.localSetup.stage === LocalSetup.Ready
            text: review.move.movesToThisComputer ? qsTr("Move and Delete Cloud Files") : qsTr("Move to Cloud")
            onClicked: review.accept()
        }
    ]
}
