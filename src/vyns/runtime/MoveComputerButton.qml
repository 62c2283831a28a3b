import QtQuick
import Vyn

/// Offers to move an agent to the cloud, or from there to this computer.
Button {
    id: button

    required property VynComputer computer

    visible: computer.movable
    enabled: !computer.reconnecting && !computer.waitingForGreeting
    text: move.movesToThisComputer ? qsTr("Move to this computer…") : qsTr("Move to Cloud…")
    onClicked: review.make(button).open()

    MoveComputerModel {
        id: move

        computer: button.computer
    }

    PopupFactory {
        id: review

        MoveComputerReview {
            computer: button.computer
        }
    }
}
