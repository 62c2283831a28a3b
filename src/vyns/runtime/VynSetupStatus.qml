import QtQuick
import Vyn

/// The progress of an agent's setup, with a button for the next step. It is empty once the agent runs.
Item {
    id: line

    required property VynComputer computer
    property bool inDetails: false
    /// Whether the button was pressed here. Other views may show the same status, but only this one announces
    /// it.
    property bool acted: false

    /// At least as high as a small button. This must not depend on what is visible, because `VynSetupPlate`
    /// hides the whole item if it is empty.
    implicitHeight: model.text === "" && model.action === "" && !model.needsTool ? 0 : Math.max(action.implicitHeight, words.height, tool.height)

    VynSetupStatusModel {
        id: model

        computer: line.computer
        inDetails: line.inDetails
    }

    Spinner {
        id: ring

        anchors.verticalCenter: parent.verticalCenter
        visible: model.working
    }

    Label {
        id: words

        anchors.verticalCenter: parent.verticalCenter
        x: model.working ? ring.width + Theme.space8 : 0
        width: (model.action !== "" ? action.x - Theme.space12 : parent.width) - x
        visible: text !== ""
        style: Label.Callout
        color: Theme.secondary
        wrapMode: Text.Wrap
        text: model.text

        Announcement {
            text: line.acted && !model.working ? model.text : ""
        }
    }

    Loader {
        id: tool

        anchors.verticalCenter: parent.verticalCenter
        width: parent.width
        active: model.needsTool

        sourceComponent: LocalSetupView {
            setup: line.computer.localSetup
        }
    }

    Button {
        id: action

        anchors.verticalCenter: parent.verticalCenter
        x: model.text !== "" ? parent.width - width : 0
        implicitHeight: 26
        visible: text !== ""
        text: model.action
        onClicked: {
            model.act();
            line.acted = true;
        }
    }
}
