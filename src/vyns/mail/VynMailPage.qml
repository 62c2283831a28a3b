import QtQuick
import Vyn

/// The mailbox of one of the user's agents: its folders, a message, and its settings.
DetailPush {
    id: page

    required property ChatStore store
    required property VynInfoModel info
    readonly property VynMail mail: model.mail
    readonly property bool issued: mail.issued
    /// The open page: the settings, or the message with this id, or else the folders.
    property bool inSettings: false
    property string reading

    signal back

    function leave() {
        inSettings = false;
        reading = "";
        mail.leavePage();
    }

    surface: Theme.popover
    radius: Theme.sheetRadius - 1
    Accessible.role: Accessible.Grouping
    Accessible.name: qsTr("Mail")
    page: !issued ? null : inSettings ? settings : reading !== "" ? reader : null
    onIssuedChanged: {
        if (issued)
            return;
        inSettings = false;
        reading = "";
    }

    VynMailModel {
        id: model

        info: page.info
    }

    // Only works in the folders, not on a page that covers them.
    Shortcut {
        sequence: "Ctrl+R"
        enabled: page.page === null && !page.mail.busy
        onActivated: page.mail.refresh()
    }

    DetailPage {
        anchors.fill: parent
        title: page.issued ? "" : qsTr("Mail")
        Accessible.name: qsTr("Mail")
        leavable: !page.mail.switching
        onBack: page.back()

        middle: SegmentedControl {
            anchors.centerIn: parent
            width: 176
            visible: page.issued
            titles: [qsTr("Inbox"), qsTr("Sent")]
            currentIndex: page.mail.folder === page.mail.inbox ? 0 : 1
            Accessible.name: qsTr("Mail")
            onActivated: index => page.mail.select(index === 0 ? page.mail.inbox : page.mail.sent)
        }

        endControls: RoundButton {
            visible: page.issued
            enabled: !page.mail.busy
            text: qsTr("Settings")
            icon.name: "gearshape"
            onClicked: page.inSettings = true
        }

        VynMailStatus {
            id: status

            mail: page.mail
            waiting: page.mail.busy && !page.mail.folder.loaded
        }

        VynMailSetup {
            anchors.top: status.bottom
            anchors.bottom: parent.bottom
            width: parent.width
            visible: page.mail.known && !page.issued
            mail: page.mail
        }

        // Both lists always exist, so that each keeps its scroll position.
        Repeater {
            model: [page.mail.inbox, page.mail.sent]

            VynMailList {
                required property VynMailFolder modelData

                anchors.top: status.bottom
                anchors.bottom: parent?.bottom
                width: parent?.width ?? 0
                visible: page.issued && folder.loaded && page.mail.folder === folder
                mail: page.mail
                folder: modelData
                onOpened: mail => {
                    page.mail.leavePage();
                    page.reading = mail;
                    page.mail.read(mail);
                }
            }
        }
    }

    Component {
        id: reader

        DetailPage {
            id: open

            property vynEmail message

            title: qsTr("Mail")
            onBack: page.leave()

            // Keep showing the message while the page slides away.
            Binding on message {
                when: page.reading !== ""
                restoreMode: Binding.RestoreNone
                value: page.mail.message
            }

            VynMailStatus {
                id: progress

                mail: page.mail
                waiting: page.mail.busy
            }

            Loader {
                anchors.top: progress.bottom
                anchors.bottom: parent.bottom
                width: parent.width
                active: open.message.id !== ""

                sourceComponent: VynMailReader {
                    mail: open.message
                }
            }
        }
    }

    Component {
        id: settings

        DetailPage {
            title: qsTr("Settings")
            enabled: !page.mail.busy
            onBack: page.leave()

            VynMailStatus {
                id: changing

                mail: page.mail
                waiting: page.mail.busy
            }

            VynMailSettings {
                anchors.top: changing.bottom
                anchors.topMargin: Theme.space8
                mail: page.mail
            }
        }
    }
}
