import QtQuick
import Vyn

/// A sheet to answer a single approval, or to look at it again. It closes when the approvals change.
Sheet {
    id: sheet

    required property ChatStore store
    required property approvalRecord record
    readonly property bool stale: approval.stale

    /// Emitted before the chat opens to show the approval.
    signal jumped

    implicitWidth: 456
    implicitHeight: 400
    padding: 18
    topPadding: 18
    mainButton: null
    onStaleChanged: stale && close()
    onOpened: stale && close()

    contentItem: Item {
        SavedApprovalModel {
            id: approval

            store: sheet.store
            record: sheet.record
        }

        DecisionPages {
            id: pages
        }

        PageColumn {
            width: parent.width
            height: foot.y - Theme.space14
            visible: approval.known
            inset: 0
            topPadding: 0
            bottomPadding: 0

            DecisionCard {
                width: parent.width
                height: implicitHeight
                target: approval.target
                onPageWanted: option => pages.open(target, option)
            }

            Column {
                width: parent.width
                spacing: Theme.space4

                Repeater {
                    model: approval.details

                    SelectableText {
                        required property string modelData

                        width: parent.width
                        text: modelData
                    }
                }
            }
        }

        Item {
            id: foot

            anchors.bottom: parent.bottom
            width: parent.width
            height: 32

            Button {
                visible: approval.inChat
                text: qsTr("Show in Chat")
                onClicked: {
                    sheet.close();
                    sheet.jumped();
                    approval.showInChat();
                }
            }

            Button {
                anchors.right: parent.right
                focus: true
                text: qsTr("Close")
                onClicked: sheet.close()
            }
        }
    }
}
