/*
 * A stand-in for hCaptcha's browser script, with the functions, callbacks and parameters that the
 * app uses. It passes invisibly unless the sandbox has the challenge switched on.
 */
(() => {
  const { origin, searchParams } = new URL(document.currentScript.src);
  const words = {
    en: ["Are you human?", "I am", "Close"],
    "zh-CN": ["你是真人吗？", "是", "关闭"],
    "zh-TW": ["你是真人嗎？", "是", "關閉"],
  };
  const [question, yes, close] = words[searchParams.get("hl")] ?? words.en;
  const widgets = [];

  async function ask(path, { sitekey }) {
    const reply = await fetch(`${origin}/captcha/${path}`, {
      method: "POST",
      headers: { "content-type": "application/json" },
      body: JSON.stringify({ sitekey }),
    });
    if (!reply.ok) throw new Error(String(reply.status));
    return (await reply.json()).token;
  }

  function deliver(widget, token) {
    widget.expiry = setTimeout(() => widget.config["expired-callback"]?.(), 120_000);
    widget.config.callback?.(token);
  }

  function challenge(widget) {
    const dialog = document.createElement("dialog");
    dialog.setAttribute("aria-label", question);
    dialog.style = "border: 0; border-radius: 16px; padding: 24px; font: 16px sans-serif";
    const heading = document.createElement("p");
    heading.textContent = question;
    heading.style = "margin: 0 0 16px";
    const button = (text, act) => {
      const element = document.createElement("button");
      element.textContent = text;
      element.style = "min-height: 44px; min-width: 96px; margin-right: 8px; font: inherit";
      element.onclick = act;
      return element;
    };
    const cancel = () => {
      dialog.remove();
      widget.config["close-callback"]?.();
    };
    const answer = () => {
      dialog.remove();
      void attempt(widget, "answer");
    };
    dialog.append(heading, button(yes, answer), button(close, cancel));
    dialog.oncancel = cancel;
    widget.container.append(dialog);
    dialog.showModal();
    widget.config["open-callback"]?.();
  }

  async function attempt(widget, path) {
    try {
      const token = await ask(path, widget.config);
      if (token) deliver(widget, token);
      else challenge(widget);
    } catch {
      widget.config["error-callback"]?.("network-error");
    }
  }

  function reset(id) {
    clearTimeout(widgets[id].expiry);
    widgets[id].container.replaceChildren();
  }

  window.hcaptcha = {
    render(container, config) {
      const element =
        typeof container === "string" ? document.getElementById(container) : container;
      return widgets.push({ container: element, config }) - 1;
    },
    execute: (id) => void attempt(widgets[id], "check"),
    setData() {},
    reset,
    remove: reset,
  };
  window[searchParams.get("onload")]?.();
})();
