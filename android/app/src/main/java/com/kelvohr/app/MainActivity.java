package com.kelvohr.app;

import android.content.res.Configuration;
import com.getcapacitor.BridgeActivity;

public class MainActivity extends BridgeActivity {

    /** By itself a web view keeps the text size of its start. */
    @Override
    public void onConfigurationChanged(Configuration newConfig) {
        super.onConfigurationChanged(newConfig);
        if (bridge != null) bridge.getWebView().getSettings().setTextZoom(Math.round(newConfig.fontScale * 100));
    }
}
