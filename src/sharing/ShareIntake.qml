import QtQuick
import Vyn

/// Asks where the things go that other programs share, one after the other, over the window that it stands in.
Item {
    id: intake

    required property ChatShares shares
    required property ChatStore store
    readonly property string next: shares.first
    readonly property string issue: shares.issue
    property ChatShareSheet sheet: null

    function show() {
        if (sheet !== null || next === "")
            return;
        sheet = page.createObject(intake, { share: next });
        sheet.open();
    }

    onNextChanged: show()
    onIssueChanged: issue !== "" && alert.open()
    Component.onCompleted: {
        show();
        if (issue !== "")
            alert.open();
    }

    Component {
        id: page

        ChatShareSheet {
            store: intake.store
            shares: intake.shares
            onClosed: {
                intake.sheet = null;
                intake.shares.finish(share);
                intake.show();
                destroy();
            }
        }
    }

    Alert {
        id: alert

        title: qsTr("Share to Vyn OS")
        text: intake.issue
        onClosed: intake.shares.issue = ""
    }
}
