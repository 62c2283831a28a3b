import QtQuick
import Vyn

/// The root object, with all windows of the program.
QtObject {
    id: program

    required property AppStateViewModel model
    property bool startsHidden: false

    readonly property MainWindow mainWindow: MainWindow {
        model: program.model
        hidden: program.startsHidden
    }

    /// Windows that the program can open by name.
    readonly property list<ProgramWindow> windows: [
        ProgramWindow {
            name: "saves"

            AccountWindow {
                model: program.model
                title: qsTr("Saves")
                minimumContentSize: Qt.size(620, 400)
                size: Qt.size(780, 550)
                view: "SavesContent"
                icon: VynIcon.saves
                invitation: qsTr("Sign in to view Saves")
            }
        },
        ProgramWindow {
            name: "files"

            AccountWindow {
                model: program.model
                title: qsTr("Files")
                minimumContentSize: Qt.size(570, 360)
                size: Qt.size(760, 530)
                view: "FileList"
                icon: VynIcon.files
                invitation: qsTr("Sign in to view Files")
            }
        },
        ProgramWindow {
            name: "ask"

            AskWindow {
                model: program.model
            }
        },
        ProgramWindow {
            name: "settings"
            keys: "Ctrl+,"

            SettingsWindow {
                model: program.model
            }
        }
    ]

    readonly property ChatWindowPlaces chatWindows: ChatWindowPlaces {
        app: program.model
    }

    readonly property CallWindows callWindows: CallWindows {
        model: program.model
    }

    readonly property TrayMenu menuBar: TrayMenu {
        model: program.model
        inserted: ComputerSettings.showTrayIcon
    }

    readonly property Connections mainWindowEnd: Connections {
        target: program.mainWindow

        function onClosing() {
            program.menuBar.announceBackgroundRun();
        }
    }

    readonly property Connections requests: Connections {
        target: ProgramWindows

        function onSettingsWanted(page: string) {
            program.model.requestedSettingsPage = page;
            ProgramWindows.open("settings");
        }
    }

    readonly property Shortcut ending: Shortcut {
        sequence: "Ctrl+Q"
        context: Qt.ApplicationShortcut
        onActivated: Qt.quit()
    }

    readonly property DesktopAppearance appearance: DesktopAppearance {}

    readonly property Binding asking: Binding {
        target: AskVynShortcut
        property: "model"
        value: program.model
    }

    readonly property list<Binding> look: [
        Binding {
            target: Theme
            property: "mode"
            value: program.model.appearance.mode
        },
        Binding {
            target: Theme
            property: "desktopDark"
            value: appearance.dark
        },
        Binding {
            target: Theme
            property: "moreContrast"
            value: appearance.moreContrast
        },
        Binding {
            target: Theme
            property: "reducedMotion"
            value: appearance.reducedMotion
        },
        Binding {
            target: Theme
            property: "cursorFlashTime"
            value: appearance.cursorFlashTime
        }
    ]
}
