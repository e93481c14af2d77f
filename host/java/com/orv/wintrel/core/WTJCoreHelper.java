package com.orv.wintrel.core;

import com.orv.wintrel.host.Disk;
import com.orv.wintrel.host.Host;
import java.io.IOException;
import java.nio.file.Files;
import java.nio.file.InvalidPathException;
import java.nio.file.Path;

/** Files outside the game's reach, and the platform's own dialogs. */
public final class WTJCoreHelper {
    /** Where assets are looked for, in the engine's order. */
    private static final String[] ASSET_FOLDERS = {"ResourcesDunmeadow", "TrainOrder", ""};
    private static volatile boolean loading;

    private WTJCoreHelper() {}

    public static native void endGame();
    public static native void saveGame();
    public static native void setNativeExternalWriteablePath(String folder);

    private interface Work { boolean run() throws IOException; }

    private static boolean attempt(String doing, Work work) {
        try {
            return work.run();
        } catch (IOException | InvalidPathException problem) {
            Host.log(doing, problem);
            return false;
        }
    }

    public static boolean createDirectoryStructure(String path) {
        return attempt("making the folder " + path, () -> {
            Host.makeFolder(Path.of(path));
            return true;
        });
    }

    public static boolean doFileExist(String path) { return attempt("looking for " + path, () -> !path.isEmpty() && Files.exists(Path.of(path))); }

    public static boolean deleteFileAtPath(String path) { return attempt("deleting " + path, () -> Files.deleteIfExists(Path.of(path))); }

    public static boolean moveFile(String source, String target) {
        return attempt("moving " + source + " to " + target, () -> {
            if (!Files.isRegularFile(Path.of(source))) return false;
            Host.makeFolder(Path.of(target).toAbsolutePath().getParent());
            Disk.replace(Path.of(source), Path.of(target));
            return true;
        });
    }

    public static boolean copyFile(String source, String target) {
        return attempt("copying " + source + " to " + target, () -> {
            if (!Files.isRegularFile(Path.of(source))) return false;
            Disk.copy(Path.of(source), Path.of(target));
            return true;
        });
    }

    public static boolean moveAssetsFileToExternalAssets(String name) {
        return attempt("copying the asset " + name, () -> {
            Path relative = Path.of(name).normalize();
            if (name.isEmpty() || relative.isAbsolute() || relative.startsWith("..")) return false;
            for (String folder : ASSET_FOLDERS) {
                Path source = Host.assets.resolve(folder).resolve(relative);
                if (!Files.isRegularFile(source)) continue;
                Path target = Host.data.resolve("assets").resolve(relative);
                if (!Files.isRegularFile(target) || Files.mismatch(source, target) >= 0) Disk.copy(source, target);
                return true;
            }
            return false;
        });
    }

    public static void showExitDialog() { HostBridge.closeWindow(true); }

    public static void showAlertDialog(String title, String message) { Host.warn("alert: " + title + ": " + message); }

    public static void showLoadingDialog(String title, String message) {
        Host.log("loading: " + title + ": " + message);
        loading = true;
    }

    public static void hideLoadingDialog() { loading = false; }
    public static boolean isLoadingDialogShowing() { return loading; }
}
