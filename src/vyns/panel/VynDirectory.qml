import QtQuick
import Vyn

/// A list of the user's agents, for opening one or for choosing the main one.
Item {
    id: directory

    required property VynInfoModel info
    property bool choosing: false
    property string query

    signal searched(string text)
    signal chosen(managedVyn vyn)

    VynDirectoryModel {
        id: vyns

        info: directory.info
        choosing: directory.choosing
        query: directory.query
        onChosen: vyn => directory.chosen(vyn)
    }

    TextField {
        id: search

        x: 18
        width: parent.width - 2 * x
        height: visible ? implicitHeight : 0
        visible: !directory.choosing && !vyns.empty
        placeholderText: qsTr("Search")
        value: directory.query
        Accessible.searchEdit: true
        onEdited: value => {
            directory.searched(value);
            list.reveal(0);
        }
        Keys.onDownPressed: list.enter()
    }

    RowList {
        id: list

        // The backgrounds of the rows are wider than their texts, which align with the search field.
        x: 9
        anchors.top: search.bottom
        anchors.topMargin: search.visible ? Theme.space12 : 0
        anchors.bottom: parent.bottom
        anchors.bottomMargin: Theme.space12
        width: parent.width - 2 * x
        model: vyns.rows
        Accessible.name: directory.choosing ? qsTr("Change Main Vyn") : qsTr("My Vyns")

        delegate: PanelRow {
            id: row

            required property managedVyn vyn
            /// For screen readers.
            readonly property var facts: [vyn.handle, main.text]
            readonly property string summary: facts.filter(fact => fact !== "").join(", ")

            implicitHeight: 54
            text: vyn.name
            Accessible.description: summary
            onClicked: vyns.choose(index)

            contentItem: Item {
                ChatAvatar {
                    id: picture

                    anchors.verticalCenter: parent.verticalCenter
                    size: 40
                    name: row.vyn.name
                    url: row.vyn.photo
                }

                Column {
                    anchors.left: picture.right
                    anchors.leftMargin: Theme.space12
                    anchors.right: main.left
                    anchors.rightMargin: Theme.space8
                    anchors.verticalCenter: parent.verticalCenter
                    spacing: 3

                    Label {
                        width: parent.width
                        style: Label.Headline
                        elide: Text.ElideRight
                        text: row.vyn.name
                        Accessible.ignored: true
                    }

                    Label {
                        width: parent.width
                        visible: text !== ""
                        style: Label.Callout
                        color: Theme.secondary
                        elide: Text.ElideRight
                        text: row.vyn.handle
                        Accessible.ignored: true
                    }
                }

                Label {
                    id: main

                    anchors.right: chevron.left
                    anchors.rightMargin: directory.choosing ? 0 : Theme.space12
                    anchors.verticalCenter: parent.verticalCenter
                    style: Label.Callout
                    color: Theme.secondary
                    text: row.vyn.main ? qsTr("Main Vyn") : ""
                    Accessible.ignored: true
                }

                Icon {
                    id: chevron

                    anchors.right: parent.right
                    // The icon has empty space beside the chevron.
                    anchors.rightMargin: -2
                    anchors.verticalCenter: parent.verticalCenter
                    width: directory.choosing ? 0 : size
                    visible: !directory.choosing
                    size: 14
                    name: "chevron.right"
                    color: Theme.secondary
                }
            }
        }
    }

    EmptyState {
        anchors.centerIn: list
        width: list.width - 18
        visible: vyns.rows.count === 0
        icon: "person.2"
        title: vyns.empty ? qsTr("No Vyns yet") : qsTr("No matches")
    }
}
