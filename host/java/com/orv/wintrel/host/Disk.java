package com.orv.wintrel.host;

import java.io.IOException;
import java.io.InputStream;
import java.io.UncheckedIOException;
import java.nio.ByteBuffer;
import java.nio.channels.FileChannel;
import java.nio.charset.StandardCharsets;
import java.nio.file.Files;
import java.nio.file.Path;
import java.nio.file.StandardCopyOption;
import java.util.Comparator;
import java.util.stream.Stream;

/** Whole files that are either the old or the new one, whatever happens while they are written. */
public final class Disk {
    private Disk() {}

    public static void write(Path file, byte[] bytes) throws IOException { write(file, bytes, true); }

    /** The same without waiting for the disk: only a power cut could take it along. */
    public static void writeAtOnce(Path file, String text) throws IOException { write(file, text.getBytes(StandardCharsets.UTF_8), false); }

    private static void write(Path file, byte[] bytes, boolean wait) throws IOException {
        Host.makeFolder(file.toAbsolutePath().getParent());
        Path fresh = Files.createTempFile(file.toAbsolutePath().getParent(), ".new", "");   // readable by the owner alone
        try {
            try (FileChannel channel = FileChannel.open(fresh, java.nio.file.StandardOpenOption.WRITE)) {
                ByteBuffer buffer = ByteBuffer.wrap(bytes);
                while (buffer.hasRemaining()) channel.write(buffer);
                if (wait) channel.force(true);
            }
            replace(fresh, file);
        } finally {
            Files.deleteIfExists(fresh);
        }
    }

    public static void write(Path file, String text) throws IOException { write(file, text.getBytes(StandardCharsets.UTF_8)); }

    /** Copies under a temporary name, so that a reader never sees half a file. */
    public static void copy(Path source, Path target) throws IOException {
        Host.makeFolder(target.toAbsolutePath().getParent());
        Path fresh = Files.createTempFile(target.toAbsolutePath().getParent(), ".new", "");
        try {
            Files.copy(source, fresh, StandardCopyOption.REPLACE_EXISTING);
            replace(fresh, target);
        } finally {
            Files.deleteIfExists(fresh);
        }
    }

    public static void replace(Path fresh, Path target) throws IOException {
        Files.move(fresh, target, StandardCopyOption.ATOMIC_MOVE, StandardCopyOption.REPLACE_EXISTING);
    }

    /** A folder with all it holds. */
    public static void remove(Path folder) {
        try (Stream<Path> files = Files.walk(folder)) {
            for (Path file : files.sorted(Comparator.reverseOrder()).toList()) Files.deleteIfExists(file);
        } catch (IOException | UncheckedIOException problem) {
            Host.log("removing " + folder, problem);
        }
    }

    /** The file's text, or "" when there is none. */
    public static String read(Path file) {
        try {
            return Files.isRegularFile(file) ? Files.readString(file) : "";
        } catch (IOException problem) {
            Host.log("reading " + file, problem);
            return "";
        }
    }

    /** All bytes, or null when there are more than the limit. */
    public static byte[] readLimited(InputStream stream, int limit) throws IOException {
        byte[] bytes = stream.readNBytes(limit + 1);
        return bytes.length > limit ? null : bytes;
    }
}
