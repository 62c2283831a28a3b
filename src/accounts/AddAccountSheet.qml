import QtQuick
import QtQuick.Templates as T
import Vyn

/// Signs in to another account while one is already signed in. If this succeeds, the content of the window is
/// created again, which also removes this sheet.
Sheet {
    id: sheet

    required property AppStateViewModel model

    implicitWidth: contentItem.implicitWidth
    padding: 0
    topPadding: 0
    // The pages have their own buttons to go back, which are disabled while an account is being signed in.
    closePolicy: T.Popup.NoAutoClose

    contentItem: LazyView {
        wanted: sheet.visible
        view: "WelcomeView"
        values: ({ model: sheet.model })
        handlers: ({ dismissed: () => sheet.close() })
    }
}
