import QtQuick
import Vyn

/// What is missing until agents can run on this computer, with the one button that brings it on. It is empty once
/// nothing is.
Column {
    id: view

    required property LocalSetup setup
    readonly property bool working: setup.stage === LocalSetup.Installing || setup.stage === LocalSetup.SigningIn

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

    Label {
        width: parent.width
        visible: text !== ""
        style: Label.Callout
        color: Theme.secondary
        wrapMode: Text.Wrap
        text: view.setup.error
        Accessible.role: Accessible.AlertMessage
    }

    Spinner {
        visible: view.setup.stage === LocalSetup.Checking
    }

    Button {
        implicitHeight: 26
        visible: view.setup.stage === LocalSetup.Install || view.setup.stage === LocalSetup.Login
        text: view.setup.stage === LocalSetup.Install ? qsTr("Install Vyn CLI") : qsTr("Sign in to Vyn CLI…")
        onClicked: {
            if (view.setup.stage === LocalSetup.Install)
                view.setup.install();
            else
                view.setup.signIn();
        }
    }

    Item {
        width: parent.width
        implicitWidth: ring.width + Theme.space8 + progress.implicitWidth + Theme.space12 + stop.width
        height: stop.height
        visible: view.working

        Spinner {
            id: ring

            anchors.verticalCenter: parent.verticalCenter
        }

        Label {
            id: progress

            anchors.left: ring.right
            anchors.leftMargin: Theme.space8
            anchors.right: stop.left
            anchors.rightMargin: Theme.space12
            anchors.verticalCenter: parent.verticalCenter
            style: Label.Callout
            color: Theme.secondary
            elide: Text.ElideRight
            text: view.setup.stage === LocalSetup.Installing ? qsTr("Installing Vyn CLI…") : qsTr("Waiting for sign-in…")
        }

        Button {
            id: stop

            anchors.right: parent.right
            implicitHeight: 26
            text: qsTr("Stop")
            onClicked: view.setup.cancel()
        }
    }
}
