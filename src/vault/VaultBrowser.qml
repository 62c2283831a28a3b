import QtQuick
import Vyn

/// The open vault: the list of records, or the form for the record that is being edited.
FocusScope {
    id: browser

    required property VaultStore store
    readonly property real inset: 22

    VaultBrowserModel {
        id: vault

        store: browser.store
    }

    Shortcut {
        sequence: "Ctrl+L"
        onActivated: browser.store.lock()
    }

    Item {
        id: header

        x: browser.inset
        width: parent.width - 2 * x
        height: 68

        Label {
            id: kind

            anchors.verticalCenter: parent.verticalCenter
            visible: browser.store.editing
            style: Label.Title2
            text: vault.title
            Accessible.role: Accessible.Heading
        }

        Clickable {
            id: category

            anchors.verticalCenter: parent.verticalCenter
            visible: !browser.store.editing
            implicitWidth: chosen.implicitWidth
            implicitHeight: 32
            text: qsTr("Vault category")
            Accessible.role: Accessible.ComboBox
            Accessible.description: vault.title
            onClicked: categories.openUnder(category)

            contentItem: Item {
                Row {
                    id: chosen

                    anchors.verticalCenter: parent.verticalCenter
                    spacing: Theme.space6

                    Label {
                        style: Label.Title2
                        text: vault.title
                        Accessible.ignored: true
                    }

                    Icon {
                        anchors.verticalCenter: parent.verticalCenter
                        size: 13
                        name: "chevron.up.chevron.down"
                        color: Theme.secondary
                    }
                }
            }

            FocusRing {
                around: 4
                visible: category.visualFocus
            }

            ChoiceMenu {
                id: categories

                choices: vault.categories
                onChosen: value => vault.choose(value)
            }
        }

        // If there isn't enough space, this label is shortened first.
        Label {
            anchors.left: category.right
            anchors.leftMargin: Theme.space12
            anchors.right: tools.left
            anchors.rightMargin: Theme.space8
            anchors.verticalCenter: parent.verticalCenter
            visible: !browser.store.editing
            color: Theme.secondary
            elide: Text.ElideRight
            maximumLineCount: 1
            text: vault.account
        }

        Row {
            id: tools

            anchors.right: parent.right
            anchors.verticalCenter: parent.verticalCenter
            spacing: Theme.space8

            Spinner {
                anchors.verticalCenter: parent.verticalCenter
                visible: browser.store.busy
            }

            RoundButton {
                size: 32
                visible: !browser.store.editing
                enabled: !browser.store.busy
                glass: false
                text: qsTr("Reload Vault")
                icon.name: "arrow.clockwise"
                onClicked: browser.store.startReloading()
            }

            Button {
                id: add

                visible: !browser.store.editing
                enabled: !browser.store.busy && !browser.store.unavailable
                icon.name: "plus"
                text: qsTr("Add item")
                onClicked: kinds.openUnder(add)

                ChoiceMenu {
                    id: kinds

                    choices: vault.kinds
                    endsWithControl: true
                    onChosen: value => vault.add(value)
                }
            }

            Button {
                width: 32
                text: qsTr("Lock Vault")
                Tooltip.text: qsTr("Lock Vault (Ctrl+L)")
                onClicked: browser.store.lock()

                contentItem: Icon {
                    name: "lock"
                }
            }
        }
    }

    Separator {
        id: line

        anchors.top: header.bottom
        width: parent.width
    }

    FailureText {
        id: problem

        anchors.top: line.bottom
        anchors.topMargin: Theme.space12
        x: browser.inset
        width: parent.width - 2 * x
        text: browser.store.error
    }

    // The list is only hidden while a record is open, so that it keeps its scroll position.
    FocusScope {
        id: list

        anchors.top: problem.visible ? problem.bottom : line.bottom
        anchors.bottom: parent.bottom
        width: parent.width
        visible: !browser.store.editing
        focus: visible

        SearchField {
            id: search

            x: browser.inset
            y: 15
            width: parent.width - 2 * x
            radius: Theme.fieldRadius
            scope: qsTr("Search Vault")
            results: records.rows
            rightPadding: 34
            value: vault.search
            onEdited: value => vault.search = value
            Keys.onEscapePressed: clear()
            Keys.onDownPressed: records.enter()

            ClearButton {
                field: search
            }
        }

        RowList {
            id: records

            anchors.top: search.bottom
            anchors.topMargin: Theme.space8
            anchors.bottom: parent.bottom
            width: parent.width
            spacing: 0
            focus: true
            model: vault.rows
            Accessible.name: qsTr("Vault")

            delegate: VaultRow {
                enabled: !browser.store.busy
                onClicked: vault.open(index)
            }

            footer: Item {
                height: Theme.space20
            }
        }

        EmptyState {
            anchors.centerIn: records
            width: parent.width - 2 * browser.inset
            visible: title !== ""
            icon: browser.store.unavailable ? "wifi.slash" : "tray"
            title: vault.emptyTitle
        }
    }

    Loader {
        anchors.fill: list
        active: browser.store.editing
        focus: active

        sourceComponent: VaultEditor {
            focus: true
            Accessible.name: vault.title
            store: browser.store
            inset: browser.inset
        }
    }
}
