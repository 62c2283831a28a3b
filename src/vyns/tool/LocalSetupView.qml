import QtQuick
import Vyn

/// Shows the next step for running agents on this computer, with a button. It is empty once everything is
/// ready.
Column {
    id: view

    required property LocalSetup setup
    readonly property int stage: setup.stage
    readonly property bool working: stage === LocalSetup.Installing || stage === LocalSetup.SigningIn

    spacing: Theme.space8
    onVisibleChanged: if (visible)
        setup.check()
    Component.onCompleted: setup.check()

    Connections {
        target: view.setup

        function onCancelled() {
            if (view.visible)
                view.setup.check();
        }
    }

    OutcomeText {
        width: parent.width
        style: Label.Callout
        color: Theme.secondary
        text: view.setup.error
    }

    Item {
        width: parent.width
        height: button.height
        visible: view.stage !== LocalSetup.Ready

        Spinner {
            id: ring

            anchors.verticalCenter: parent.verticalCenter
            visible: view.working || view.stage === LocalSetup.Checking
        }

        Label {
            anchors.left: ring.right
            anchors.leftMargin: Theme.space8
            anchors.right: button.left
            anchors.rightMargin: Theme.space12
            anchors.verticalCenter: parent.verticalCenter
            visible: view.working
            style: Label.Callout
            color: Theme.secondary
            elide: Text.ElideRight
            text: view.stage === LocalSetup.Installing ? qsTr("Installing Vyn CLI…") : qsTr("Waiting for sign-in…")
        }

        // One button for all steps, so that it keeps the focus.
        Button {
            id: button

            x: view.working ? parent.width - width : 0
            implicitHeight: 26
            visible: view.stage !== LocalSetup.Checking
            text: view.working ? qsTr("Stop") : view.stage === LocalSetup.Install ? qsTr("Install Vyn CLI") : qsTr("Sign in to Vyn CLI…")
            onClicked: {
                if (view.working)
                    view.setup.cancel();
                else if (view.stage === LocalSetup.Install)
                    view.setup.install();
                else
                    view.setup.signIn();
            }
        }
    }
}
