package com.orv.wintrel.phone;

import android.content.Context;
import android.content.res.AssetManager;
import java.io.File;
import java.io.IOException;
import java.io.InputStream;
import java.io.UncheckedIOException;
import java.nio.channels.FileChannel;
import java.nio.file.Files;
import java.nio.file.Path;
import java.util.ArrayList;
import java.util.List;

/** The game reads its files from a folder, not out of the package. So they are unpacked, once for each installation. */
final class Assets {
    final File folder;
    private final AssetManager source;

    Assets(Context context) {
        File installed = new File(context.getPackageCodePath());       // another place, another time, or both with each update
        String name = Integer.toHexString((installed.getPath() + installed.lastModified()).hashCode());
        folder = new File(context.getNoBackupFilesDir(), "assets/" + name);
        source = context.getAssets();
    }

    /** Takes seconds; who comes meanwhile waits. The folder has its name only when it is whole. */
    synchronized void unpack() throws IOException {
        if (folder.exists()) return;
        File all = folder.getParentFile(), half = new File(all, "half");
        delete(all);                                           // those of former installations, or a half
        all.mkdirs();
        try {
            List<Path> written = new ArrayList<>();
            copy("game", half, written);
            written.parallelStream().forEach(Assets::flush);
            if (!half.renameTo(folder)) throw new IOException("there is no " + folder);
        } catch (UncheckedIOException full) {
            throw full.getCause();
        } finally {
            if (!folder.exists()) delete(all);                 // the phone wants its room back
        }
    }

    private void copy(String name, File target, List<Path> written) throws IOException {
        String[] inside = source.list(name);
        if (inside.length == 0) {
            try (InputStream content = source.open(name)) {
                Files.copy(content, target.toPath());
            }
            written.add(target.toPath());
            return;
        }
        target.mkdir();
        for (String each : inside) copy(name + "/" + each, new File(target, each), written);
    }

    /** Else a phone that loses its power may keep the folder, and empty files in it. */
    private static void flush(Path file) {
        try (FileChannel open = FileChannel.open(file)) {
            open.force(false);
        } catch (IOException full) {
            throw new UncheckedIOException(full);
        }
    }

    private static void delete(File file) {
        File[] inside = file.listFiles();
        if (inside != null) for (File each : inside) delete(each);
        file.delete();
    }
}
