import QtQuick
import QtQuick.Templates as T
import Vyn

/// The user's agents: a list that leads to each of them, or one alone.
Sheet {
    id: panel

    required property ChatStore store
    /// The chat whose agent it is about; null for all agents.
    property Conversation room: null
    /// What the list is searched for, also after the person has looked at an agent.
    property string query
    /// Which page about the open agent is shown, also once the agents were read again after a failure.
    property string view
    readonly property VynPanelModel model: VynPanelModel {
        store: panel.store
        room: panel.room
    }
    readonly property VynInfoModel info: model.info

    implicitWidth: 360
    implicitHeight: 526
    // The pages stay clear of its edge.
    padding: 1
    topPadding: 1
    mainButton: null
    // Escape goes back one step: each page has its own button for it.
    closePolicy: T.Popup.NoAutoClose

    contentItem: Loader {
        focus: true
        sourceComponent: panel.info.loaded && !panel.info.single ? list : agent
        onLoaded: panel.spokenTitle.tell()
    }

    Component {
        id: list

        DetailPush {
            focus: true
            surface: Theme.popover
            radius: Theme.sheetRadius - 1
            page: panel.info.open ? agent : null
            // The page in sight names the panel.
            onProgressChanged: progress % 1 === 0 && Qt.callLater(panel.spokenTitle.tell)

            DetailHeader {
                id: header

                Label {
                    height: 36
                    leftPadding: Theme.space4
                    verticalAlignment: Text.AlignVCenter
                    style: Label.Title2
                    text: qsTr("My Vyns")
                    Accessible.role: Accessible.Heading
                }

                endControls: DetailClose {
                    onClicked: panel.close()
                }
            }

            VynDirectory {
                anchors.top: header.bottom
                anchors.bottom: parent.bottom
                width: parent.width
                info: panel.info
                query: panel.query
                onSearched: text => panel.query = text
                onChosen: vyn => panel.info.select(vyn.id)
            }
        }
    }

    Component {
        id: agent

        VynDetails {
            store: panel.store
            info: panel.info
            view: panel.view
            onOpened: view => panel.view = view
            onClosed: panel.close()
        }
    }
}
