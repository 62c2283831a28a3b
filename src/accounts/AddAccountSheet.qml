import QtQuick
import QtQuick.Templates as T
import Vyn

/// Signs in to one more account, over the window of the signed-in one. The window is built anew when that has
/// worked, and the sheet goes with it.
Sheet {
    id: sheet

    required property AppStateViewModel model

    implicitWidth: contentItem.implicitWidth
    padding: 0
    topPadding: 0
    // The screens have ways back of their own, and none while an account is being signed in.
    closePolicy: T.Popup.NoAutoClose

    contentItem: LateView {
        wanted: sheet.visible
        view: "WelcomeView"
        values: ({ model: sheet.model })
        handlers: ({ dismissed: () => sheet.close() })
    }
}
