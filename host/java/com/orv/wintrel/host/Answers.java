package com.orv.wintrel.host;

import java.io.PrintWriter;
import java.io.StringWriter;
import java.util.concurrent.ExecutorService;
import java.util.concurrent.Executors;
import java.util.concurrent.ThreadFactory;

/**
 * Answers to the game come from threads of their own, never inside the call that asked. What is still on
 * its way is counted, so that a script can wait for it before the next frame.
 */
public final class Answers {
    private static final ThreadFactory DAEMONS = task -> {
        Thread thread = new Thread(task, "answers");
        thread.setDaemon(true);
        return thread;
    };
    private static final ExecutorService ORDERED = Executors.newSingleThreadExecutor(DAEMONS);
    private static final ExecutorService PARALLEL = Executors.newCachedThreadPool(DAEMONS);
    private static final Object LOCK = new Object();
    private static int outstanding;

    private Answers() {}

    /** Runs soon, after all earlier ones. */
    public static void later(Runnable answer) { submit(ORDERED, answer); }

    /** Runs beside others, for what takes time; in order while a script pins the course of things. */
    public static void beside(Runnable work) { submit(Host.scripted ? ORDERED : PARALLEL, work); }

    private static void submit(ExecutorService threads, Runnable work) {
        synchronized (LOCK) { outstanding++; }
        threads.execute(() -> {
            try {
                work.run();
            } catch (Throwable problem) {
                StringWriter trace = new StringWriter();
                problem.printStackTrace(new PrintWriter(trace));
                Host.warn("answering the game: " + trace);
            } finally {
                synchronized (LOCK) { if (--outstanding == 0) LOCK.notifyAll(); }
            }
        });
    }

    /** Waits until nothing is on its way; false when the time went by first. */
    public static boolean await(long millis) {
        long end = System.nanoTime() + millis * 1_000_000;
        synchronized (LOCK) {
            while (outstanding > 0) {
                long left = (end - System.nanoTime()) / 1_000_000;
                if (left <= 0) return false;
                try {
                    LOCK.wait(left);
                } catch (InterruptedException stop) {
                    Thread.currentThread().interrupt();
                    return false;
                }
            }
        }
        return true;
    }
}
