# var NAME: copies base
cp -al dist/bench/base dist/bench/$1 2>/dev/null; rm dist/bench/$1/browser/index.html; cp dist/bench/base/browser/index.html dist/bench/$1/browser/; cp dist/bench/base.port dist/bench/$1.port
