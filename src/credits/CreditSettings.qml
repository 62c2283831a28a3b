import QtQuick
import Vyn

/// The account's credits, and their history.
Column {
    id: page

    required property ChatStore store
    readonly property bool active: Window.active
    readonly property bool waits: credits.loadingHistory.running && !credits.renewing

    width: parent ? parent.width : implicitWidth
    spacing: Theme.groupGap
    onActiveChanged: if (active)
        credits.reloadAfterPurchase()

    CreditSettingsModel {
        id: credits

        store: page.store
    }

    /// A placeholder with a spinner. Where possible, it is as high as the content that replaces it.
    component Waiting: Item {
        width: parent.width
        implicitHeight: 56

        DelayedSpinner {
            anchors.centerIn: parent
            waits: parent.visible
        }
    }

    SettingsGroup {
        title: qsTr("Credits")

        Waiting {
            implicitHeight: 119
            visible: credits.balance === "" && !credits.loadingBalance.failed
        }

        FailureRow {
            message: credits.loadingBalance.failed ? qsTr("Couldn’t load balance.") : ""
            onRetried: credits.loadBalance()
        }

        Item {
            width: parent.width
            implicitHeight: 60
            visible: credits.balance !== ""

            Label {
                anchors.left: parent.left
                anchors.verticalCenter: parent.verticalCenter
                style: Label.Display
                font.pixelSize: 24
                font.weight: Font.Medium
                text: credits.balance
            }

            Button {
                anchors.right: again.left
                anchors.rightMargin: Theme.space6
                anchors.verticalCenter: parent.verticalCenter
                width: implicitWidth + 20
                rightPadding: 20
                text: qsTr("Plans and credits")
                Tooltip.text: qsTr("Check the account in your browser before purchasing.")
                onClicked: credits.openPlans()

                Icon {
                    anchors.right: parent.right
                    anchors.rightMargin: 15
                    anchors.verticalCenter: parent.verticalCenter
                    size: 14
                    name: "arrow.up.right"
                }
            }

            RoundButton {
                id: again

                anchors.right: parent.right
                anchors.rightMargin: -6
                anchors.verticalCenter: parent.verticalCenter
                size: 30
                glass: false
                icon.name: "arrow.clockwise"
                enabled: !page.waits
                text: qsTr("Refresh")
                onClicked: credits.refresh()
            }
        }

        Item {
            width: parent.width
            implicitHeight: free.height + 24
            visible: credits.allowance !== ""

            Column {
                id: free

                anchors.verticalCenter: parent.verticalCenter
                spacing: Theme.space4

                Label {
                    text: qsTr("Daily free credits")
                }

                Label {
                    visible: credits.resets !== ""
                    style: Label.Caption
                    color: Theme.secondary
                    text: qsTr("Resets %1").arg(credits.resets)
                }
            }

            FixedWidthNumber {
                anchors.right: parent.right
                anchors.verticalCenter: parent.verticalCenter
                style: Label.Body
                text: credits.allowance
            }
        }
    }

    SettingsGroup {
        title: qsTr("Usage")

        Repeater {
            model: credits.entries

            CreditRow {
                onClicked: credits.openChat(entry)
            }
        }

        FailureRow {
            message: credits.loadingHistory.failed ? qsTr("Couldn’t load usage.") : ""
            onRetried: credits.loadHistory()
        }

        Waiting {
            visible: page.waits
        }

        Item {
            width: parent.width
            implicitHeight: 56
            visible: credits.hasMore && !page.waits && !credits.loadingHistory.failed

            Button {
                anchors.centerIn: parent
                text: qsTr("Show more")
                onClicked: credits.loadHistory()
            }
        }

        Label {
            width: parent.width
            height: 48
            visible: credits.entries.count === 0 && !page.waits && !credits.loadingHistory.failed
            verticalAlignment: Text.AlignVCenter
            color: Theme.secondary
            text: qsTr("No activity yet")
        }
    }
}
