# Beyond what electron-builder's installer does. It includes this file by its name.

!macro customInstall
  # A copy of the installer for an updater that this app doesn't use.
  Delete "$LOCALAPPDATA\${APP_INSTALLER_STORE_FILE}"
  ${StdUtils.GetParentPath} $R5 "$LOCALAPPDATA\${APP_INSTALLER_STORE_FILE}"
  RMDir "$R5"
!macroend

!macro customUnInstall
  # What the app entered in Windows: its start at sign-in, and its links. An update uninstalls the version before.
  ${ifNot} ${isUpdated}
    DeleteRegValue HKCU "Software\Microsoft\Windows\CurrentVersion\Run" "${APP_ID}"
    DeleteRegValue HKCU "Software\Microsoft\Windows\CurrentVersion\Explorer\StartupApproved\Run" "${APP_ID}"
    DeleteRegKey HKCU "Software\Classes\${APP_ID}"
  ${endIf}
!macroend
