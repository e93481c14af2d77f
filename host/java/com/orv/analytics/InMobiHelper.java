package com.orv.analytics;

import com.orv.wintrel.host.Answers;
import com.orv.wintrel.host.Disk;
import com.orv.wintrel.host.GameServer;
import com.orv.wintrel.host.Json;
import com.orv.wintrel.host.Host;
import com.orv.wintrel.host.Outside;
import java.util.List;

/**
 * Native advertisements: none, unless -Dfarm.ads=FILE names a JSON array of them, such as ads.json of the deployment.
 * Links that begin with "local/" lead to the game's own server.
 */
public final class InMobiHelper {
    private InMobiHelper() {}

    public static native void onNativeAdRequestSucceeded(int index, String json);

    public static void getNativeAdds(int count) {
        String file = Host.testSwitch("ads");
        if (file.isEmpty()) return;
        Answers.later(() -> {
            List<Object> ads = Json.list(Json.parse(Disk.read(Host.inDeployment(file)).replace("\"local/", "\"" + GameServer.address())));
            for (int i = 0; i < Math.min(count, ads.size()); i++) onNativeAdRequestSucceeded(i, Json.write(ads.get(i)));
        });
    }

    public static void nativeAdAtached(int index) { Host.log("advertisement " + index + " shown"); }
    public static void nativeAdDetached(int index) { Host.log("advertisement " + index + " gone"); }
    public static void nativeAdHandleClick(int index) { Host.log("advertisement " + index + " clicked"); }
    public static void openURL(String url) { Outside.browse(url); }
    public static void clearNativeAdsData() {}
}
