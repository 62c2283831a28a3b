import QtQuick
import Vyn

/// The page of the person or post that a notice is about. It covers the lists of the panel.
FocusScope {
    id: page

    required property noticeSource source
    required property ChatStore store

    /// Emitted to return to the lists.
    signal back
    /// Emitted after the chat with the person was opened.
    signal messaged

    NoticeSourceModel {
        id: found

        source: page.source
        store: page.store
    }

    Clickable {
        id: button

        x: 5
        implicitWidth: title.x + title.width
        implicitHeight: 24
        focus: true
        opacity: down ? Theme.pressedOpacity : 1
        text: qsTr("Back")
        onClicked: page.back()

        EscapeShortcut {
            button: button
        }

        contentItem: Item {
            Icon {
                anchors.verticalCenter: parent.verticalCenter
                x: -3
                name: "chevron.left"
            }

            Label {
                id: title

                anchors.verticalCenter: parent.verticalCenter
                x: 18
                text: button.text
                Accessible.ignored: true
            }
        }

        FocusRing {
            around: 6
            visible: button.visualFocus
        }
    }

    PageColumn {
        y: button.height + Theme.space8
        height: parent.height - y
        inset: Theme.space10

        Spinner {
            anchors.horizontalCenter: parent.horizontalCenter
            visible: found.loading.running
        }

        FailureRow {
            message: found.loading.failed ? qsTr("Couldn’t open this item.") : ""
            onRetried: found.load()
        }

        Loader {
            anchors.horizontalCenter: parent.horizontalCenter
            active: found.hasProfile
            visible: active

            sourceComponent: ProfileSummary {
                store: page.store
                subject: found.profile
                onMessaged: page.messaged()
            }
        }

        Loader {
            width: parent.width
            active: found.hasPost
            visible: active

            sourceComponent: NoticePostView {
                entry: found.post
                target: found.comment
                store: page.store
            }
        }
    }
}
